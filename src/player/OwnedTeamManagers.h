// The team managers that the player owns, each with the rank and level that the player has trained them to.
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

    // Returns the player's manager with this name; null if the player doesn't own the manager.
    Owned GetOwnedTeamManager(eTeamManagerName name) const;
    bool IsTeamManagerOwned(eTeamManagerName name) const { return GetOwnedTeamManager(name) != nullptr; }
    std::vector<const TeamManager*> GetUnownedTeamManager() const;
    int GetNoOfOwnedManagersbyClass(eTeamManagerClass type) const;
    int GetNoOfOwnedManagersbyRank(int rank) const;

    /// Gives the player copies of the manager. Returns false if the game has no such manager, or players can't get this
    /// one.
    bool AddedTeamMangersToOwnedList(eTeamManagerName name, int qty);
    /// Removes all copies of the manager.
    void RemoveTeamManagersFromOwnedList(eTeamManagerName name);
    /// Called when the tables of managers have changed: creates the player's managers again from the new ones. The
    /// managers keep their progress.
    void ReAssign();

    std::string Pack() const;
    /// Reads the saved managers. Returns false if some of the text was invalid.
    bool LoadData(const std::string& text);

    OrderedMap<std::string, Owned> m_ownedTeamManagers; // the player's managers, by the names of their enumerators
    std::vector<std::string> m_newOwnedTeamManagers;    // managers whom the player hasn't looked at

private:
    std::vector<std::string> m_unread; // saved managers whom the current tables lack
};
