// What an alliance owns for some time: boosts of its points, which members have won, and rewards that all members get
// once the alliance has reached something. Each has a text of its own, with a key such as "PERFRWD::7d0c". Running
// boosts are in one text together.
#pragma once

#include "server/clans/SharedTexts.h"

namespace Servers::RewardTexts {

bool Are(const TextChange& change);
/// Whether the reward is for all members, because the alliance has enough points in a league.
bool AreMilestones(const TextChange& change);

bool MayWrite(const TextChange& change);
/// Everybody may delete rewards that have expired; a member's own ones can also be used up.
bool MayDelete(const TextChange& change);
bool MayDeleteOfAll(const TextChange& change);

std::string After(const TextChange& change);
std::string MilestoneAfter(const TextChange& change);
std::string RunningBoostsAfter(const TextChange& change);

}
