/*
 * Holds the exchangeable services for random numbers, time, delays and mathematics, which start as
 * the engine's own, and answers what the current run allows. Most answers depend on IsLockstep,
 * which needs both an active run and an arm file in that mode. Events that steps produce again are
 * filtered here, so that they are shown or noted once, and notes go to the run's log if it has
 * one.
 */
#include "determinism/run/DeterminismMode.h"

#include "determinism/proof/DeterminismRunLog.h"
#include "determinism/proof/DeterminismSyncTest.h"
#include "determinism/run/DefaultDeterminismPolicy.h"
#include "determinism/run/DeterminismRun.h"
#include "determinism/run/IDeterministicFight.h"
#include "determinism/run/ILockstepMatch.h"
#include "determinism/services/BootStreamScope.h"
#include "determinism/services/EngineDeferredScheduler.h"
#include "determinism/services/EngineDeterministicMath.h"
#include "determinism/services/EngineGameClock.h"
#include "determinism/services/EngineRandomSource.h"
#include "determinism/services/FixedStepDeferredScheduler.h"
#include "determinism/services/Pcg32RandomSource.h"
#include "engine/base/Fnv1a.h"

#include <algorithm>

std::shared_ptr<IRandomSource> DeterminismMode::Rng = std::make_shared<EngineRandomSource>();
std::shared_ptr<IGameClock> DeterminismMode::Clock = std::make_shared<EngineGameClock>();
std::shared_ptr<IDeferredScheduler> DeterminismMode::Scheduler = std::make_shared<EngineDeferredScheduler>();
std::shared_ptr<IDeterministicMath> DeterminismMode::Math = std::make_shared<EngineDeterministicMath>();
std::shared_ptr<IDeterminismPolicy> DeterminismMode::Policy = std::make_shared<DefaultDeterminismPolicy>();

// Fight and Match point to these two objects at first, so callers such as IsOnlyShown need no
// check for null.
static IDeterministicFight emptyRing;
static ILockstepMatch noMatch;
IDeterministicFight* DeterminismMode::Fight = &emptyRing;
ILockstepMatch* DeterminismMode::Match = &noMatch;

// IsActive is tested first, so `_run` isn't touched while no run is active.
bool DeterminismMode::IsLockstep() { return IsActive && _run->arm.IsLockstep(); }
bool DeterminismMode::InLinkedMatch() { return IsLockstep() || Match->IsRunning(); }
bool DeterminismMode::IsOnlyShown() { return Match->IsOnlyShown(); }
bool DeterminismMode::IgnoresAccountTalents() { return InLinkedMatch(); }
bool DeterminismMode::SilencesAi() { return IsActive && (_run->arm.IsReplay() || _run->arm.IsLockstep()); }
bool DeterminismMode::IsResimulating() { return DeterminismSyncTest::IsResimulating || Match->IsResimulating(); }

bool DeterminismMode::ShowsNow(std::string_view what, int player)
{
    // up to this many steps apart, an event that was guessed and the real one count as the same event
    constexpr int sameMoment = 20;
    constexpr int longAgo = 100; // a step that is this many steps old never runs again
    // Outside lockstep nothing is remembered: an event is shown unless its step is only being run
    // again.
    if (!IsLockstep()) return !IsResimulating();
    using Shown = DeterminismRun::Shown;
    std::vector<Shown>& all = _run->shown[{Fnv1a::Hash64(what), player}];
    std::erase_if(all, [](const Shown& one) { return FixedFrame - one.frame > longAgo; });
    // An entry that isn't a guess gets the distance 100, which is above `sameMoment`, so it can
    // never be taken for the event at hand.
    const auto apart = [](const Shown& one) { return one.isGuess ? std::abs(FixedFrame - one.frame) : longAgo; };
    const auto nearest = std::ranges::min_element(all, {}, apart);
    // The list may be empty, so the iterator is checked before it is used. A guess shown at step
    // 500 covers the event at step 512 (12 apart), but not one at step 525 (25 apart).
    const bool wasShown = nearest != all.end() && apart(*nearest) <= sameMoment;
    if (wasShown) {
        // Copied before the erase, which makes `nearest` invalid. Erasing the match also means
        // that one entry can stand for only one event.
        const int last = nearest->frame;
        all.erase(nearest);
        // removes older entries for events that were shown on a guess and then didn't happen
        std::erase_if(all, [=](const Shown& one) { return one.isGuess && one.frame < last; });
    }
    // Stored even if the event isn't shown now, so that this entry takes the place of the erased
    // one when the step runs again.
    all.push_back({FixedFrame});
    return !wasShown;
}

bool DeterminismMode::MayRunAgain() { return IsLockstep() && Match->MayRunAgain(); }
/// Stores a report until its step is final, so that no late input can change it. If the step was final already and only
/// runs again, the report was made before, and isn't stored.
void DeterminismMode::Keep(std::function<void()> tell)
{
    // With `certainThrough` at 50, a report from step 50 is dropped and one from step 51 is kept.
    if (FixedFrame > _run->certainThrough) _run->uncertain.emplace_back(FixedFrame, std::move(tell));
}

bool DeterminismMode::FightIsLive()
{
    // Null if another kind of scheduler is in use; then the stored flag alone decides.
    const FixedStepDeferredScheduler* scheduler = FixedStepScheduler();
    // false if the fight was rewound to a step before its beginning
    return _fightIsLive && (!scheduler || scheduler->FightLiveFiredRel >= 0);
}
void DeterminismMode::SetFightIsLive(bool isLive) { _fightIsLive = isLive; }

FixedStepDeferredScheduler* DeterminismMode::FixedStepScheduler()
{
    return dynamic_cast<FixedStepDeferredScheduler*>(Scheduler.get());
}

void DeterminismMode::NoteLockstepEvent(std::string_view tag, std::string_view detail)
{
    if (!IsLockstep() || !_run->log || tag.empty()) return;
    // Before the round begins there is no start to count from, so the absolute step is used.
    const int frame = RoundBeganAt < 0 ? FixedFrame : SinceRoundBegan();
    auto [last, isNew] = _run->eventLastFrame.try_emplace(std::string(tag), frame);
    // An event reported at steps 5, 6 and 7 is one event and gives a single note, at 5. If it
    // comes again at step 9, or at an earlier step after a rewind, it gets a new note.
    const bool goesOn = !isNew && (frame == last->second || frame == last->second + 1);
    // Must be updated before the return below, or the third step in a row would count as a new
    // event.
    last->second = frame;
    if (goesOn) return;
    std::string text = std::string(tag) + " R+" + std::to_string(frame);
    if (!detail.empty()) text.append(" ").append(detail);
    _run->log->WriteNote("lockstepEvent", text);
}

void DeterminismMode::NoteFromLockstep(std::string_view key, std::string_view value)
{
    // Asks only for a run with a log, not for lockstep, unlike the methods around it.
    if (_run && _run->log) _run->log->WriteNote(key, value);
}
void DeterminismMode::WriteFightLine(std::string_view line)
{
    if (IsLockstep() && _run->log) _run->log->WriteRaw(line);
}
void DeterminismMode::FlushFightFileIfDue(float now)
{
    if (IsLockstep() && _run->log) _run->log->FlushIfDue(now, 1.0f);
}
std::string DeterminismMode::FightFilePath() { return IsLockstep() && _run->log ? _run->log->Path() : std::string(); }

void DeterminismMode::ResetBootStreams()
{
    constexpr uint64_t playerTeamStream = 1001, opponentTeamStream = 1003;
    // Looks at the arm file directly, so this also works while IsActive is still false. `_run`
    // must exist and Seed must be set by then.
    if (!_run->arm.IsLockstep()) return;
    // Both teams share the seed but have separate streams, so the number of draws for one team
    // doesn't shift the other's. BootStream relies on this order: the player's team is at 0.
    _run->bootStreams = {std::make_shared<Pcg32RandomSource>(Seed, playerTeamStream),
                         std::make_shared<Pcg32RandomSource>(Seed, opponentTeamStream)};
}

BootStreamScope DeterminismMode::BootStream(bool playerTeam)
{
    // Once the round has begun, or outside lockstep, the scope is empty and holds no boot stream.
    if (!IsLockstep() || RoundBeganAt >= 0) return {};
    return BootStreamScope(_run->bootStreams[playerTeam ? 0 : 1]);
}
