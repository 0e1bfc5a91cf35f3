// The group in which the player, or the player's alliance, competes in a league that has groups.
#pragma once

#include <memory>
#include <string>
#include <vector>

class QV_Clan;
struct QV_User;
struct VXLeagueSegmentInfo;

class QV_LeagueGroup
{
public:
    static std::shared_ptr<QV_LeagueGroup> Create(const VXLeagueSegmentInfo& told);
    size_t Count() const { return bIsUserBased ? userList.size() : clanList.size(); }

    std::string id, leagueId;
    std::string createdAt; // when the group was created, in the backend's format for dates. At rest: code that reads it
    bool bIsFull = false;  // At rest: code that reads it
    bool bIsUserBased = false, bIsClanBased = false; // At rest: code that reads bIsClanBased
    std::vector<std::shared_ptr<QV_Clan>> clanList;
    std::vector<std::shared_ptr<QV_User>> userList;
};
