// What the games of an alliance's members tell each other by its feed, beside what the servers tell: luck and progress
// of one, and how far its events are.
#pragma once

#include "backend/async/QV_Enums.h"
#include "engine/base/NamedEnum.h"
#include "social/alliance/AllianceWallet.h"

#include <array>
#include <string>
#include <vector>

struct QV_ClanActivity;
NAMED_ENUM(eAllianceActivityCustomMessageState, NONE, JOINED_BATTLE_GROUP, FIGHT_START, FIGHT_END, NORMAL_EVENT_START,
           NORMAL_EVENT_HALF, NORMAL_EVENT_END_SOON, SEASON_EVENT_START, SEASON_EVENT_HALF, SEASON_EVENT_END_SOON,
           RANK_UP, SUPERSTAR_LOOTCASE_DROP, LINK_NODE_REMOVED, WAR_ENLISTED, WAR_DELISTED, WAR_RIVAL, WAR_RESULT, MAX)

namespace AllianceMessage {

/// Nothing happens while he is in no alliance. It may be about a league.
void Post(eAllianceActivityCustomMessageState what, const std::vector<std::string>& fields,
          const std::string& league = {});
/// A set of that league has begun, or ended: which one, counted from 1, and then hours and maps, or the part taken in
/// percent; and what the treasury has paid for it. Returns what it says.
std::string PostSet(ActivityType what, const std::array<int, 3>& numbers, const std::string& league,
                    const AllianceWallet::Price& price = {});
/// By which all know it again.
std::string TagOf(eAllianceActivityCustomMessageState what, const std::string& league);
/// What it says, in the player's language; empty where it makes no sense. Its feed shows it, too.
std::string TextOf(const QV_ClanActivity& activity);
/// Its event, set or war runs no more: it was news for whoever played then.
bool IsOver(const QV_ClanActivity& activity);
/// Where nobody else tells him already.
void Tell(const QV_ClanActivity& activity);

}
