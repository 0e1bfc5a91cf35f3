#include "server/clans/NodeFights.h"

#include "server/Limits.h"
#include "server/boards/Winnings.h"

#include <algorithm>
#include <cstdlib>

namespace Servers {

// Members of a member's record: when each fight has begun whose result isn't known yet, by the key of its node; and up
// to which moment the fights that count have used up the member's time.
static constexpr const char *openFights = "fights", *usedUntil = "usedUntil";

// Seconds from taking a node to the end of the fight there, at least: the fighters are chosen, the arena is loaded, and
// the opponent is beaten.
static constexpr int64_t shortestFight = 10;

/// Returns up to which moment the member's time is used up if one more fight counts. Three may be told at once, since
/// some fights are short, and results can come late.
static int64_t UsedByNext(const Json& membership)
{
    constexpr int64_t atOnce = 3 * Winnings::fightTakes;
    const int64_t used = membership[usedUntil].Int64(membership["since"].Int64());
    // a moment in the future was noted before the clock was put back
    return std::max(used > Now() ? 0 : used, Now() - atOnce) + Winnings::fightTakes;
}

static bool IsTooShort(const Json& begun) { return std::abs(Now() - begun.Int64()) < shortestFight; }

void NodeFights::Begin(Json& membership, const std::string& node, bool isNew)
{
    Json& open = Member(membership, openFights);
    if (open.Has(node) && !isNew) return;
    // nobody fights at two places: whoever goes on to another node so soon hasn't fought at the last one
    RemoveIf(open, [&](const std::string& other, const Json& begun) { return other == node || IsTooShort(begun); });
    open.Set(node, Now());
    if (open.Count() > static_cast<size_t>(Limits::locksOfOne))
        open.Remove(std::string(open.AllMembers().front().first));
}

bool NodeFights::CanBeOver(const Json& membership, const std::string& node, bool isForgotten)
{
    const Json* begun = membership[openFights].Find(node);
    return UsedByNext(membership) <= Now() && (begun ? !IsTooShort(*begun) : isForgotten);
}

void NodeFights::End(Json& membership, const std::string& node)
{
    Member(membership, openFights).Remove(node);
    membership.Set(usedUntil, UsedByNext(membership));
}

}
