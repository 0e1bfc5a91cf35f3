#include "server/clans/NodeFights.h"

#include "server/Limits.h"
#include "server/boards/Winnings.h"

#include <algorithm>

namespace Servers {

// Members of a member's record: when each fight has begun whose result isn't known yet, by the key of its node; and
// when the latest fight whose result counts can have begun.
static constexpr const char *openFights = "fights", *lastFight = "lastFight";

/// Returns when the member's latest fight can have begun. Until the first one, the time of joining stands for it.
static int64_t LastOf(const Json& membership) { return membership[lastFight].Int64(membership["since"].Int64()); }

/// Returns the seconds since a moment. If that lies in the future, the clock was put back, and it was long ago.
static int64_t SecondsSince(int64_t moment)
{
    const int64_t seconds = Now() - moment;
    return seconds < 0 ? Now() : seconds;
}

void NodeFights::Begin(Json& membership, const std::string& node, bool isNew)
{
    Json& open = Member(membership, openFights);
    if (open.Has(node) && !isNew) return;
    // Nobody fights at two places. Whoever goes on to another node this soon hasn't fought at the last one.
    RemoveIf(open, [&](const std::string& other, const Json& begun) {
        return other == node || SecondsSince(begun.Int64()) < Winnings::fightTakes;
    });
    open.Set(node, Now());
    if (open.Count() > static_cast<size_t>(Limits::locksOfOne))
        open.Remove(std::string(open.AllMembers().front().first));
}

bool NodeFights::CanBeOver(const Json& membership, const std::string& node, bool isForgotten)
{
    // seconds from taking a node to the end of the fight there, at least: the fighters are chosen, the arena is loaded,
    // and the opponent is beaten
    constexpr int64_t shortest = 10;
    const Json* begun = membership[openFights].Find(node);
    const bool isNext = SecondsSince(LastOf(membership)) >= Winnings::fightTakes;
    if (!begun) return isForgotten && isNext;
    // the result of an earlier fight may come later than that of the last one
    return SecondsSince(begun->Int64()) >= shortest && (isNext || begun->Int64() < LastOf(membership));
}

void NodeFights::End(Json& membership, const std::string& node)
{
    Json& open = Member(membership, openFights);
    const int64_t begun = open[node].Int64(Now()), last = std::min(LastOf(membership), Now());
    open.Remove(node);
    if (begun >= last) membership.Set(lastFight, std::min(std::max(begun, last + Winnings::fightTakes), Now()));
}

}
