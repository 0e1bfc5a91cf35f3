// The managers that the player owns, each with the rank and level that he has brought him to.
#pragma once

#include "engine/base/OrderedMap.h"
#include "items/OwnedItem.h"

#include <memory>
#include <string>
#include <vector>

class TeamManager;
enum class eTeamManagerClass : int;
enum class eTeamManagerName : int;

class OwnedTeamManager : public OwnedItem
{
public:
    explicit OwnedTeamManager(std::shared_ptr<TeamManager> manager)
        : OwnedItem(eItemCategory::TEAM_MANAGER), m_TeamManager(std::move(manager))
    {}

    std::string Pack() const;
    bool LoadData(const std::string& text);

    std::shared_ptr<TeamManager> m_TeamManager; // never null
};

class OwnedTeamManagers
{
public:
    using Owned = std::shared_ptr<OwnedTeamManager>;

    Owned GetOwnedTeamManager(eTeamManagerName name) const; // null where he has none
    bool IsTeamManagerOwned(eTeamManagerName name) const { return GetOwnedTeamManager(name) != nullptr; }
    std::vector<const TeamManager*> GetUnownedTeamManager() const;
    int GetNoOfOwnedManagersbyClass(eTeamManagerClass type) const;
    int GetNoOfOwnedManagersbyRank(int rank) const;

    /// False for whom the game doesn't have, or doesn't give.
    bool AddedTeamMangersToOwnedList(eTeamManagerName name, int qty);
    /// All copies.
    void RemoveTeamManagersFromOwnedList(eTeamManagerName name);
    /// Once the tables are others: everybody keeps how far he has come.
    void ReAssign();

    std::string Pack() const;
    /// False where some of it made no sense.
    bool LoadData(const std::string& text);

    OrderedMap<std::string, Owned> m_ownedTeamManagers; // by the names of their enumerators
    std::vector<std::string> m_newOwnedTeamManagers;    // those whom the player hasn't looked at

private:
    std::vector<std::string> m_unread; // of the save: whom the tables don't have today
};
