/*
 * Converts the backend's account of a league group into the game's own object, leaving out clans
 * without an id and users without a name.
 */
#include "backend/QV_LeagueGroup.h"

#include "backend/QV_User.h"
#include "backend/VXLeague.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/VXUser.h"
#include "backend/client/groups/VXClan.h"

std::shared_ptr<QV_LeagueGroup> QV_LeagueGroup::Create(const VXLeagueSegmentInfo& told)
{
    auto group = std::make_shared<QV_LeagueGroup>();
    group->id = told.segment_id;
    group->leagueId = told.event_id;
    group->createdAt = told.created_at;
    group->bIsFull = told.is_full;
    for (const auto& clan : told.clans)
        if (!clan->id.empty()) group->clanList.push_back(QV_Clan::Create(*clan));
    for (const auto& user : told.members)
        if (!user->UserName().empty()) group->userList.push_back(QV_User::Create(*user));
    // Judged by the lists as sent: a group whose members all lack names is still user-based,
    // though its userList is empty.
    group->bIsClanBased = !told.clans.empty();
    group->bIsUserBased = !told.members.empty();
    return group;
}
