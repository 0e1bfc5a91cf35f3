/*
 * Plays a planned fight from the main menu to its end as a chain of routines. AutoSpawn creates
 * the runner if the stored plan asks for it; Run then awaits Play, which waits for the menu,
 * starts the fight and hands over to WatchFight. Each stage has a time limit, and a stage that
 * misses it records a text with Fail and returns early. Run continues in either case, so the frame
 * rate is restored and ReportOutcome turns the recorded failure, or its absence, into the plan's
 * final status.
 */
#include "fight/replay/DeterminismAutoRunner.h"

#include "determinism/run/DeterminismArming.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/render/Window.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "fight/flow/LocalMpDualFightBootstrap.h"
#include "fight/flow/TutorialManager.h"
#include "fight/replay/FrameBurst.h"
#include "game/GameManager.h"
#include "services/logging/GameLog.h"

#include <fmt/format.h>

DeterminismAutoRunner::WayIn DeterminismAutoRunner::wayIn{.isOpen = LocalMpDualFightBootstrap::IsGameReadyForFight,
                                                          .take = [](eCharacterNames first, eCharacterNames second) {
                                                              LocalMpDualFightBootstrap::StartSinglesExhibition(
                                                                  first, eRarity::STAR_1, second, eRarity::STAR_1);
                                                          }};

// Does nothing unless the plan is in play, has the running status and is meant for this game. A
// missing or unreadable plan is passed over silently.
void DeterminismAutoRunner::AutoSpawn()
{
    const Result<DeterminismAutoRunPlan> plan = DeterminismAutoRunPlan::TryLoad();
    if (!plan || !plan->inPlay || plan->status != DeterminismAutoRunPlan::StatusRunning || !plan->onDevice) return;
    // Keeps a second call from adding another runner beside one that is at work.
    if (Scenes::FindComponent<DeterminismAutoRunner>()) return;
    if (plan->skipTutorial) TutorialManager::teaches = false;
    SceneObject& object = SceneObject::Create("[Determinism AutoRunner]");
    Scenes::KeepAcrossLoads(object);
    // The routines read everything from this copy, so it must be filled in before Run begins.
    object.Add<DeterminismAutoRunner>()._plan = *plan;
}

void DeterminismAutoRunner::OnStarted() { StartRoutine(Run()); }

Routine DeterminismAutoRunner::Run()
{
    ApplyTargetFrameRate();
    co_await Play();
    // Zero ends the fixed frame length that Play may have set. It is harmless if Play failed
    // before that.
    Time::SetCaptureDelta(0.0f);
    RestoreTargetFrameRate();
    ReportOutcome();
}

void DeterminismAutoRunner::ApplyTargetFrameRate()
{
    // nextRun counts from 1, so run 2 uses targetFrameRates[1]. A nextRun of 0 gives -1, which
    // becomes a huge size_t and fails the range check like any run without an entry.
    const auto run = static_cast<size_t>(_plan.nextRun - 1);
    if (run >= _plan.targetFrameRates.size() || _plan.targetFrameRates[run] <= 0) return;
    // Must be stored before the two changes below. It also marks that there is something to
    // restore.
    m_usualFrameRate = {Window::TargetFrameRate(), Window::IsSynced()};
    Window::SetSynced(false);
    Window::SetTargetFrameRate(_plan.targetFrameRates[run]);
}

void DeterminismAutoRunner::RestoreTargetFrameRate()
{
    if (!m_usualFrameRate) return;
    Window::SetTargetFrameRate(m_usualFrameRate->target);
    Window::SetSynced(m_usualFrameRate->isSynced);
}

/// Waits until the condition holds or the time is up.
static Until AtMost(float seconds, std::function<bool()> holds)
{
    // The end is fixed once, when the wait is created, and measured in real time, so a capture
    // delta doesn't stretch the limit. The wait doesn't tell why it ended; callers test their
    // condition again.
    return Until([holds = std::move(holds), end = Time::RealSinceStart() + seconds] {
        return holds() || Time::RealSinceStart() >= end;
    });
}

// The state alone isn't enough: the way in must also be open before a fight can be started.
static bool IsInMenu() { return GameManager::m_state == eGameState::MENU && DeterminismAutoRunner::wayIn.isOpen(); }

Routine DeterminismAutoRunner::Play()
{
    // Checked first, so that an unarmed run fails at once instead of after the wait for the menu.
    if (!DeterminismArming::Exists())
        co_return Fail("arm file missing at play start — the orchestrator did not arm this run");
    ReportDeviceStage("waiting-for-menu (tap through the boot screens to the main menu)");
    co_await AtMost(_plan.waitReadySeconds, IsInMenu);
    if (!IsInMenu())
        co_return Fail(fmt::format("menu not ready within {} s (GameManager.State={})", _plan.waitReadySeconds,
                                   EnumText(GameManager::m_state)));
    co_await RealSeconds(1.0f);

    const std::optional<eCharacterNames> p1 = EnumFrom<eCharacterNames>(_plan.p1);
    const std::optional<eCharacterNames> p2 = EnumFrom<eCharacterNames>(_plan.p2);
    // Both names are checked before the fight starts, so a typing error in the plan can't leave a
    // fight running unobserved.
    if (!p1 || !p2) co_return Fail(fmt::format("unknown character name in plan: {} / {}", _plan.p1, _plan.p2));
    ReportDeviceStage(fmt::format("starting-fight {} vs {}", _plan.p1, _plan.p2));
    wayIn.take(*p1, *p2);
    co_await AtMost(_plan.waitActiveSeconds, [] { return DeterminismMode::IsActive; });
    if (!DeterminismMode::IsActive)
        co_return Fail(fmt::format("harness did not activate within {} s (fight never reached _StartGame, or the arm "
                                   "file was not consumed)",
                                   _plan.waitActiveSeconds));
    ReportDeviceStage("harness-active run=" + DeterminismMode::RunId);
    // Set only now, so that menu and loading run in real time. A rate of 60 makes each frame 1/60
    // second long; 0 leaves the time alone.
    if (_plan.captureFrameRate >= 1) Time::SetCaptureDelta(1.0f / static_cast<float>(_plan.captureFrameRate));
    co_await WatchFight();
}

// Watches in two steps: first for any fixed step at all, then for the planned length. Each path
// calls EndRun, and the two that ran out of time record their failure before it.
Routine DeterminismAutoRunner::WatchFight()
{
    // FixedFrame is negative until the first step. A mode that is no longer active also ends the
    // wait, as it does in isOver below, since no further step would come.
    auto hasBooted = [] { return !DeterminismMode::IsActive || DeterminismMode::FixedFrame >= 0; };
    co_await AtMost(_plan.waitBootSeconds, hasBooted);
    if (!hasBooted()) {
        // Lets ReportOutcome ask for another attempt, which it does for no other failure.
        m_isBootHang = true;
        Fail(fmt::format("fight boot hung: harness active but no fixed step within {} s (game's _StartGame race, bug P "
                         "hang)",
                         _plan.waitBootSeconds));
        co_return DeterminismMode::EndRun("auto-run: boot hang");
    }
    // Runs beside this routine, so taking pictures doesn't delay the check for the end.
    if (_plan.captureFrames > 0) StartRoutine(CaptureBurst());
    auto isOver = [this] {
        return !DeterminismMode::IsActive || DeterminismMode::SinceRoundBegan() >= _plan.endAfterFrames;
    };
    co_await AtMost(_plan.waitEndSeconds, isOver);
    if (isOver())
        co_return DeterminismMode::EndRun(fmt::format("auto-run: input stream exhausted (R+{})", _plan.endAfterFrames));
    Fail(fmt::format("run did not end within {} s (F={} R={})", _plan.waitEndSeconds, DeterminismMode::FixedFrame,
                     DeterminismMode::RoundBeganAt));
    DeterminismMode::EndRun("auto-run: timeout");
}

Routine DeterminismAutoRunner::CaptureBurst()
{
    // A negative captureAtRel, such as the default -1, begins with frame 0 of the round.
    const int from = std::max(_plan.captureAtRel, 0);
    co_await Until([from] { return !DeterminismMode::IsActive || DeterminismMode::SinceRoundBegan() >= from; });
    // The wait also ends when the run does; then there is nothing to capture, and no burst is
    // opened.
    if (!DeterminismMode::IsActive) co_return;
    FrameBurst burst(_plan.captureDir.empty() ? "shots-" + _plan.currentRunId : _plan.captureDir);
    for (int i = 0; i < _plan.captureFrames && burst.IsOpen(); ++i) {
        // Waits until the frame is drawn, so each pass captures one finished picture.
        co_await EndOfFrame();
        burst.Capture();
    }
    burst.SaveNotes();
}

// --- Output for the tool

void DeterminismAutoRunner::ReportDeviceStage(const std::string& stage)
{
    // The stage is logged before saving, so it can be followed even if the file can't be written.
    // A failed save is only a warning and doesn't stop the fight.
    GameLog::Info("[DET][device] " + stage);
    _plan.deviceStage = stage;
    if (!_plan.Save()) GameLog::Warn("[DET][device] could not save the stage: " + stage);
}

// If the plan can't be read again, the copy in memory is used, so an outcome is written either
// way.
void DeterminismAutoRunner::ReportOutcome()
{
    using Plan = DeterminismAutoRunPlan;
    // reads the plan again, since the external tool may have changed the file, too
    if (const Result<Plan> stored = Plan::TryLoad()) _plan = *stored;
    // Together with the new status, this keeps AutoSpawn from playing the same plan at the next
    // start.
    _plan.inPlay = false;
    if (m_failure.empty()) {
        _plan.status = Plan::StatusRunComplete;
        _plan.completedLogs.push_back("determinism-" + _plan.currentRunId + ".log");
    } else {
        // A boot hang at attempt 1 of 3 becomes a retry; at attempt 3, or after any other failure,
        // the plan has failed. The attempt isn't counted up here.
        _plan.status = m_isBootHang && _plan.attempt < _plan.maxAttempts ? Plan::StatusRetry : Plan::StatusFailed;
        _plan.error = fmt::format("run {} attempt {}: {}", _plan.currentRunId, _plan.attempt, m_failure);
        if (_plan.status == Plan::StatusFailed) GameLog::Error("[DET][auto] FAILED — " + _plan.error);
    }
    _plan.deviceStage = "done " + _plan.status + (m_failure.empty() ? "" : " — " + m_failure);
    GameLog::Info(fmt::format("[DET][device] {} (pull determinism-{}.log)", _plan.deviceStage, _plan.currentRunId));
    if (!_plan.Save()) GameLog::Error("[DET][auto] could not save the plan");
}

// Describes nothing, since the runner isn't a part of the fight, but only observes it.
void DeterminismAutoRunner::Describe(Fields& f) { SKIPPED(f, *this); }
