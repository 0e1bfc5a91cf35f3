// Messages that the games of an alliance's members post to its feed, in addition to those of the servers: a member's
// luck and progress, and the phases of events.
#pragma once

#include "backend/async/QV_Enums.h"
#include "engine/base/NamedEnum.h"
#include "social/alliance/AllianceWallet.h"

#include <array>
#include <string>
#include <vector>

struct QV_ClanActivity;
// FIGHT_START, FIGHT_END and LINK_NODE_REMOVED are neither posted nor shown: the event's shared records
// (BattleGroupNodeData) tell who fights at a node.
NAMED_ENUM(eAllianceActivityCustomMessageState, NONE, JOINED_BATTLE_GROUP, FIGHT_START, FIGHT_END, NORMAL_EVENT_START,
           NORMAL_EVENT_HALF, NORMAL_EVENT_END_SOON, SEASON_EVENT_START, SEASON_EVENT_HALF, SEASON_EVENT_END_SOON,
           RANK_UP, SUPERSTAR_LOOTCASE_DROP, LINK_NODE_REMOVED, WAR_ENLISTED, WAR_DELISTED, WAR_RIVAL, WAR_RESULT, MAX)

namespace AllianceMessage {

/// Posts a message, which may be about a league. Does nothing if the player is in no alliance.
void Post(eAllianceActivityCustomMessageState what, const std::vector<std::string>& fields,
          const std::string& league = {});
/// Posts that a set of the league's event has begun or ended. `numbers` begins with the set, counted from 1. If the set
/// has begun, its minutes and its number of maps follow; if it has ended, the captured part in percent, and 0. `price`
/// is what the treasury has paid. Returns the message's text.
std::string PostSet(ActivityType what, const std::array<int, 3>& numbers, const std::string& league,
                    const AllianceWallet::Price& price = {});
/// Returns the tag by which all games recognize the message.
std::string TagOf(eAllianceActivityCustomMessageState what, const std::string& league);
/// Returns the message in the player's language, as the alliance's feed shows it; empty if it can't be read.
std::string TextOf(const QV_ClanActivity& activity);
/// Whether the message's event, set or war has ended, so that it is no news any more.
bool IsOver(const QV_ClanActivity& activity);
/// Shows the message as a notification, unless another part of the game tells the player of it.
void ShowAsNotification(const QV_ClanActivity& activity);
}
