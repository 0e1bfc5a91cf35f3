#include "player/save/TwoSaves.h"

static constexpr double least = SyncInfo::leastProgress;

/// Whether the server's save is later than this device's. A later save counts even without more progress, since the
/// player may have paid for something on another device. Usually, the server's save is compared with `common`, the last
/// one that server and device both had. If this device's save has fallen behind that, it is compared itself.
bool TwoSaves::IsLaterThere() const
{
    const bool isBehind = ours.info.progression < common.progression - least;
    const SyncInfo& before = common.IsMatched(theirs.info) && !isBehind ? common : ours.info;
    return !ours.info.IsMatched(theirs.info) || before.IsOutdatedBy(theirs.info);
}

/// Whether this device's save has more progress; a later time alone doesn't count.
bool TwoSaves::IsFurtherHere() const
{
    const SyncInfo& before = common.IsMatched(theirs.info) ? common : theirs.info;
    return ours.info.IsMatched(theirs.info) && ours.info.progression - gained > before.progression + least;
}

/// Whether the server's save has a part that this device's has lost, and nothing was played here since.
bool TwoSaves::IsOnlyWholeThere() const
{
    return !ours.isWhole && theirs.isWhole && account.IsMatched(theirs.info) && ours.info.IsMatched(theirs.info) &&
           !theirs.info.IsOutdatedBy(ours.info);
}

SaveChoice TwoSaves::Choose() const
{
    if (IsOnlyWholeThere()) return SaveChoice::Theirs;
    // both devices may have written their saves within the same second, so the progress is compared, too
    const bool isSame = theirs.info.IsSameAs(ours.info) && theirs.progress == ours.progress;
    const bool isKnown = isSame || theirs.info.IsSameAs(sent) || theirs.info.IsSameAs(turnedDown);
    if (!account.IsMatched(theirs.info) || isKnown || !IsLaterThere()) return SaveChoice::Ours;
    const bool isDoubtful = IsFurtherHere() || hasJustTaken || theirs.progress.IsMuchLessThan(ours.progress);
    return isDoubtful ? SaveChoice::Ask : SaveChoice::Theirs;
}
