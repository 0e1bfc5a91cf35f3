#include "player/save/TwoSaves.h"

#include <algorithm>

static constexpr double least = SyncInfo::leastProgress;

/// Also where ours has fallen behind the common save, since an older one was put in its place.
bool TwoSaves::IsLaterThere() const
{
    const bool isBehind = ours.info.progression < common.progression - least;
    const SyncInfo& before = common.IsMatched(theirs.info) && !isBehind ? common : ours.info;
    return !ours.info.IsMatched(theirs.info) || before.IsOutdatedBy(theirs.info);
}

/// A save that was only touched is later, but no further.
bool TwoSaves::IsFurtherHere() const
{
    const SyncInfo& before = common.IsMatched(theirs.info) ? common : theirs.info;
    return ours.info.IsMatched(theirs.info) && ours.info.progression - gained > before.progression + least;
}
bool TwoSaves::IsFurtherThere() const
{
    const bool hasEarned = theirs.progress.earned > ours.progress.earned;
    return hasEarned || !common.IsMatched(theirs.info) || theirs.info.progression > common.progression + least;
}

SaveChoice TwoSaves::Choose() const
{
    const SyncInfo* known[] = {&ours.info, &sent, &turnedDown};
    const bool isKnown = std::ranges::any_of(known, [&](const SyncInfo* one) { return theirs.info.IsSameAs(*one); });
    if (!account.IsMatched(theirs.info) || isKnown || !IsLaterThere()) return SaveChoice::Ours;
    if (IsFurtherHere()) return IsFurtherThere() ? SaveChoice::Ask : SaveChoice::Ours;
    const bool isDoubtful = hasJustTaken || theirs.progress.IsMuchLessThan(ours.progress);
    return isDoubtful ? SaveChoice::Ask : SaveChoice::Theirs;
}
