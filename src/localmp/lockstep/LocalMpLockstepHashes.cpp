/*
 * Pairs this device's hashes with the other's by step, whichever comes first, and compares as soon
 * as both are there. Step 0 stands for the fighters, where one difference is enough. For later
 * steps, a single difference is only a suspicion until a second one confirms it.
 */
#include "localmp/lockstep/LocalMpLockstepHashes.h"

#include "localmp/session/LocalMpLog.h"

#include <algorithm>
#include <fmt/format.h>

// Must come before the first step's hash: once any local hash is stored, the call is ignored.
void LocalMpLockstepHashes::NoteFighters(uint64_t fingerprint, bool isEnforced)
{
    if (!m_local.empty()) return;
    m_isEnforced = isEnforced;
    m_local[0] = fingerprint;
    Compare(0);
}

void LocalMpLockstepHashes::NoteLocal(int frame, uint64_t hash)
{
    if (frame < HashEvery || frame % HashEvery != 0) return;
    m_local[frame] = hash;
    Compare(frame);
    // Step 1025 removes step 25, so neither map grows with the length of the match.
    m_local.erase(frame - Kept);
    m_peer.erase(frame - Kept);
}

void LocalMpLockstepHashes::NotePeer(int frame, uint64_t hash)
{
    // Limits what is stored to 1000 steps around the newest local checkpoint. Before there is one,
    // steps up to 1000 are accepted.
    const bool isNear = frame >= LastCheckpoint() - Kept && frame <= std::max(LastCheckpoint(), 0) + Kept;
    if (frame < 0 || frame % HashEvery != 0 || !isNear) return;
    if (m_peer.try_emplace(frame, hash).second) Compare(frame);
}

void LocalMpLockstepHashes::Compare(int frame)
{
    const auto mine = m_local.find(frame), theirs = m_peer.find(frame);
    if (mine == m_local.end() || theirs == m_peer.end()) return;
    frame == 0 ? CompareFighters(mine->second, theirs->second) : CompareSteps(frame, mine->second, theirs->second);
}

void LocalMpLockstepHashes::CompareFighters(uint64_t mine, uint64_t theirs)
{
    if (FighterCheck != Check::Open) return;
    FighterCheck = mine == theirs ? Check::Same : Check::Different;
    if (mine == theirs) return;
    const std::string message =
        fmt::format("[LocalMP][lockstep] FIGHTERS DIFFER: local {:016x} peer {:016x}", mine, theirs);
    if (!m_isEnforced) return LocalMpLog::Error(message + " - not enforced (test switch)");
    FightersDiffer = DesyncFrame < 0;
    RaiseDesync(0, message + " - ending the match");
}

void LocalMpLockstepHashes::CompareSteps(int frame, uint64_t mine, uint64_t theirs)
{
    if (mine == theirs) {
        ++Matched;
        // If step 50 differs and 75 matches, that is a blip. If both differ, a desync is raised at
        // 50.
        if (m_suspect.frame >= 0 && m_suspect.frame < frame) {
            ++Blips;
            m_suspect = {};
        }
    } else if (m_suspect.frame < 0) {
        m_suspect = {frame, mine, theirs};
    } else if (m_suspect.frame != frame) {
        // Hashes may arrive out of order, so the earlier of the two steps is reported.
        const int since = std::min(frame, m_suspect.frame);
        RaiseDesync(since,
                    fmt::format("[LocalMP][lockstep] DESYNC at R+{}: local {:016x} peer {:016x}, confirmed at R+{}: "
                                "local {:016x} peer {:016x} ({} checkpoints matched before it)",
                                since, m_suspect.mine, m_suspect.theirs, frame, mine, theirs, Matched));
    }
}

void LocalMpLockstepHashes::ReportDesync(int frame, const std::string& why)
{
    const int since = std::max(frame, 0);
    RaiseDesync(since, fmt::format("[LocalMP][lockstep] DESYNC declared at R+{}: {} ({} checkpoints matched before it)",
                                   since, why, Matched));
}

void LocalMpLockstepHashes::RaiseDesync(int frame, const std::string& message)
{
    // Only the first desync is logged and reported.
    if (DesyncFrame >= 0) return;
    DesyncFrame = frame;
    LocalMpLog::Error(message);
    if (OnDesync) OnDesync(frame);
}
