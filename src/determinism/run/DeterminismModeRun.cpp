// How a run begins and ends.
#include "determinism/proof/DeterminismRunLog.h"
#include "determinism/proof/DeterminismSyncTest.h"
#include "determinism/proof/RngSiteRecorder.h"
#include "determinism/run/DeterminismArming.h"
#include "determinism/run/DeterminismRun.h"
#include "determinism/run/IDeterminismPolicy.h"
#include "determinism/run/IDeterministicFight.h"
#include "determinism/run/ILockstepMatch.h"
#include "determinism/run/RunFailures.h"
#include "determinism/services/EngineDeferredScheduler.h"
#include "determinism/services/EngineDeterministicMath.h"
#include "determinism/services/EngineGameClock.h"
#include "determinism/services/EngineRandomSource.h"
#include "determinism/services/FixedStepCoroutines.h"
#include "determinism/services/FixedStepDeferredScheduler.h"
#include "determinism/services/FixedStepGameClock.h"
#include "determinism/services/MathFingerprint.h"
#include "determinism/services/Pcg32RandomSource.h"
#include "determinism/services/SoftwareDeterministicMath.h"
#include "engine/base/TypeName.h"
#include "engine/base/program/EngineOptions.h"
#include "engine/data/DateTime.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "services/logging/GameLog.h"
#include "services/platform/Device.h"

#include <fmt/format.h>
#include <unistd.h>

namespace {

// The services receive these two as functions rather than numbers, because both counters change
// while the services exist.
int CurrentFrame() { return DeterminismMode::FixedFrame; }
int CurrentRoundBegan() { return DeterminismMode::RoundBeganAt; }

template <class T> std::string ClassName(const T& service) { return TypeName(typeid(service)); }

// Returns nothing if an arm file isn't allowed here or can't be read. OnFightSetupBegin then
// passes null to the policy, which still has the last word on whether the fight is a run.
std::optional<DeterminismArmFile> LoadArmFile()
{
    const bool isForDevelopers = Engine::isDevelopmentBuild || DeterminismArming::isComputersMatch;
    if (!DeterminismArming::ArmFileAllowed(DeterminismMode::Match->IsRunning(), isForDevelopers)) return std::nullopt;
    const Result<DeterminismArmFile> arm = DeterminismArming::TryLoad(); // if the file can't be read, no run begins
    return arm ? std::optional(*arm) : std::nullopt;
}

// Runs before Activate, so when it throws, the previous run has ended and nothing of the new one
// has been set up.
DeterminismArmFile LockstepArm()
{
    auto arm = DeterminismMode::Match->CreateArm();
    if (!arm) throw InvalidOperation("lockstep match without a lockstep StartMatch");
    return *arm;
}

}

// Tells a repeated setup from a new fight by the step counter. While a run is active and no step
// has begun, the run stays and only its random numbers start over from the same seed. Otherwise
// the old run ends and the policy decides anew. `IsActive` has to be tested too, since
// `FixedFrame` keeps its value after a run.
void DeterminismMode::OnFightSetupBegin()
{
    EndRunOnFailure("setup threw", [] {
        if (IsActive && FixedFrame < 0) {
            ++_run->setupCalls;
            Rng->Reset(Seed);
            ResetBootStreams();
            return _run->log->WriteNote("setupCalls", std::to_string(_run->setupCalls));
        }
        // Needs no test before it, as Finish returns at once if no run is active.
        Finish("a new fight started while a run was active");
        _fightIsLive = false;
        // RestoreDefaults builds its clock from the one before it. A new fight must not take over
        // anything from the last fight's clock, so it gets a fresh one.
        Clock = std::make_shared<EngineGameClock>();

        std::optional<DeterminismArmFile> arm = LoadArmFile();
        const bool isLockstep = Match->IsLockstep();
        std::string reason;
        if (!Policy->ShouldActivate(arm ? &*arm : nullptr, Match->IsRunning(), isLockstep, reason)) return;
        // An arm file that was loaded takes precedence, even in a lockstep match. The match's own
        // arm is only asked for if there is no file; other fights then run with the default
        // values.
        if (!arm) arm = isLockstep ? LockstepArm() : DeterminismArmFile();
        Activate(*arm, reason);
    });
}

// The order matters: the log's header names the services, so they are chosen before OpenLog, and
// both StartLockstep and the fight's BeginRun write to or receive the open log.
void DeterminismMode::Activate(const DeterminismArmFile& arm, const std::string& reason)
{
    _run = std::make_shared<DeterminismRun>();
    _run->arm = arm;
    // Set before the steps that can throw, because Finish does nothing without it, and a run that
    // has only begun in part must be undone as well.
    IsActive = true;
    InFixedStep = false;
    // OnFixedStepBegin counts up before the step runs, so the first step has number 0.
    FixedFrame = RoundBeganAt = -1;
    Seed = static_cast<uint64_t>(arm.seed);
    Mode = arm.mode.empty() ? DeterminismArmFile::ModeHashOnly : arm.mode;
    RunId = arm.runId.empty() ? Mode + "-" + DateTime::Now().ToText("yyyyMMdd-HHmmss") : arm.runId;

    ApplyServices();
    ResetBootStreams();
    OpenLog(reason);
    if (arm.IsLockstep()) StartLockstep();
    Fight->BeginRun(arm, *_run->log);
    if (arm.IsReplay()) DeterminismSyncTest::Configure(&arm, _run->log.get());
    // Reached only if everything above succeeded. An arm file is thus used for one fight, unless
    // it is sticky; if the run fails to begin, this line doesn't remove it.
    if (!arm.sticky && !arm.IsLockstep()) DeterminismArming::Delete();
}

// Works in two stages. Random numbers are chosen for each run; clock, mathematics and delays are
// replaced only if `c2` isn't off. Otherwise the function returns early and those three stay as
// they were before the run.
void DeterminismMode::ApplyServices()
{
    const DeterminismArmFile& arm = _run->arm;
    _fightIsLive = false;
    Rng = std::make_shared<Pcg32RandomSource>(Seed);
    if (Text::EqualsIgnoringCase(arm.rng, DeterminismArmFile::RngEngine)) Rng = std::make_shared<EngineRandomSource>();
    // Wraps whichever source was chosen above, so it must come after both. It labels draws with
    // the steps since the round began: if the round began in step 40, step 43 gives 3. Before the
    // round, the label is -9999.
    if (arm.rngSites)
        Rng = std::make_shared<RngSiteRecorder>(
            Rng, [] { return RoundBeganAt < 0 ? -9999 : SinceRoundBegan(); },
            DeterminismArming::PathForRun("determinism-" + RunId + "-rng.txt"));
    FixedStepCoroutines::Clear();
    DrivesRenderTickers = !Text::EqualsIgnoringCase(arm.c2, DeterminismArmFile::C2Off);
    if (!DrivesRenderTickers) return;

    // Only lockstep gives the clock the round's beginning, since the steps counted from there are
    // equal on both devices.
    Clock = std::make_shared<FixedStepGameClock>(CurrentFrame, Time::FixedDelta(),
                                                 arm.IsLockstep() ? CurrentRoundBegan : nullptr);
    Math = std::make_shared<SoftwareDeterministicMath>();
    std::shared_ptr<IDeferredScheduler> engineTimers;
    // Stays null unless `c3` is off. In that case the scheduler below still counts the fight's
    // steps, but is given the engine's timers.
    if (Text::EqualsIgnoringCase(arm.c3, DeterminismArmFile::C3Off))
        engineTimers = std::make_shared<EngineDeferredScheduler>();
    // Zero and negative values mean that the arm doesn't choose a step, so the default applies.
    const int fightLiveFrame = arm.fightLiveFrame < 1 ? DeterminismArmFile::DefaultFightLiveFrame : arm.fightLiveFrame;
    auto scheduler = std::make_shared<FixedStepDeferredScheduler>(CurrentFrame, CurrentRoundBegan, Time::FixedDelta(),
                                                                  fightLiveFrame, engineTimers);
    Scheduler = scheduler;
    if (arm.IsLockstep()) Match->ShareTimers(*scheduler);
    // HandleFightLive uses `_run` without a test. The run keeps the connection so that Finish can
    // close it before `_run` becomes null.
    _run->connections.push_back(scheduler->FightLiveFired.Connect(HandleFightLive));
    // Coroutines follow the timers: both go by fixed steps, or neither does.
    if (scheduler->TimersOnFixedStep()) FixedStepCoroutines::Activate(CurrentFrame, Time::FixedDelta());
}

/// Gives the fight the engine's own random numbers, time, delays and mathematics again. A fight may go on after its run
/// has ended.
void DeterminismMode::RestoreDefaults()
{
    DrivesRenderTickers = false;
    Rng = std::make_shared<EngineRandomSource>();
    // The fight goes on in the middle, so the new clock is built from the current one, not from
    // nothing as in OnFightSetupBegin.
    Clock = std::make_shared<EngineGameClock>(*Clock);
    Scheduler = std::make_shared<EngineDeferredScheduler>();
    Math = std::make_shared<EngineDeterministicMath>();
}

void DeterminismMode::OpenLog(const std::string& reason)
{
    // Null if draws aren't recorded. With a recorder, the header names the source inside it, as
    // the recorder's own class wouldn't tell where the numbers come from.
    const auto* recorder = dynamic_cast<const RngSiteRecorder*>(Rng.get());
    const FixedStepDeferredScheduler* scheduler = FixedStepScheduler();
    const std::pair<std::string, std::string> header[] = {
        {"run", RunId},
        {"mode", Mode},
        {"seed", std::to_string(Seed)},
        {"rng", ClassName(recorder ? *recorder->Inner() : *Rng)},
        {"rngSites", recorder ? "1" : "0"},
        {"clock", ClassName(*Clock)},
        {"math", ClassName(*Math)},
        {"tickers", DrivesRenderTickers ? "fixed" : "render"},
        {"scheduler", ClassName(*Scheduler)},
        {"process", "main"},
        {"pid", std::to_string(getpid())},
        {"timers", scheduler && scheduler->TimersOnFixedStep() ? "fixed" : "engine"},
        {"mathfp", MathFingerprint::Hex()},
        {"schema", std::to_string(FightStateWriter::SchemaVersion)},
        {"fixedDt", fmt::format("{}", Time::FixedDelta())},
        {"build", Device::BuildVersion()},
        {"engine", Device::BuildVersion()}, // the engine is part of the game, so it has the game's version
        {"development", Engine::isDevelopmentBuild ? "1" : "0"},
        {"device", Device::Model()},
        {"os", Device::OperatingSystem()},
        {"abi", sizeof(void*) == 8 ? "64bit" : "32bit"},
        {"why", reason},
    };
    // A run with the id "a1" gets the log name "determinism-a1.log".
    _run->log = std::make_shared<DeterminismRunLog>(DeterminismArming::PathForRun("determinism-" + RunId + ".log"));
    _run->log->WriteHeader(header);
}

void DeterminismMode::StartLockstep()
{
    _run->log->WriteNote("lockstepInputDelay", std::to_string(Match->InputDelay()));
    // Turns the error into an exception, so that Activate stops here and the fight's BeginRun
    // isn't called without the match's inputs.
    if (Result<void> done = Match->InstallInputs(); !done) throw InvalidOperation("lockstep inputs: " + done.Error());
}

void DeterminismMode::OnRoundBegins()
{
    if (!IsActive || RoundBeganAt >= 0) return;
    // Set before the handlers below, so that SinceRoundBegan already returns 0 for them. If the
    // round begins in step 120, step 123 returns 3.
    RoundBeganAt = FixedFrame;
    EndRunOnFailure("round-begin handler threw", [] {
        if (IsLockstep()) Match->OnRoundBegins();
        _run->log->WriteRoundBegan(FixedFrame);
        WriteRoundNotes();
    });
}

void DeterminismMode::WriteRoundNotes()
{
    DeterminismRunLog& log = *_run->log;
    const DeterminismArmFile& arm = _run->arm;
    const auto [names, characters, isTutorial] = Fight->GetLineUp();
    log.WriteNote("p1", names[0]);
    log.WriteNote("p2", names[1]);
    log.WriteNote("p1Class", characters[0]);
    log.WriteNote("p2Class", characters[1]);
    // 1 if the fight was set up once; each further setup before the first step adds one.
    log.WriteNote("setupCallsAtRound", std::to_string(_run->setupCalls));
    log.WriteNote("fighters", Match->FighterFingerprint());
    log.WriteNote("tutorialActive", isTutorial ? "1" : "0");
    log.WriteNote("captureDeltaTime", fmt::format("{}", Time::CaptureDelta()));
    if (!arm.p1Class.empty() && arm.p1Class != names[0]) log.WriteNote("p1Expected", arm.p1Class);
    if (!arm.p2Class.empty() && arm.p2Class != names[1]) log.WriteNote("p2Expected", arm.p2Class);
}

// Called through the scheduler's event, so a fixed-step scheduler exists here. A `rel` of 182 with
// 180 requested is logged as "R+182 (requested R+180)".
void DeterminismMode::HandleFightLive(int rel)
{
    _fightIsLive = true;
    _run->log->WriteNote("fightLiveAt",
                         fmt::format("R+{} (requested R+{})", rel, FixedStepScheduler()->FightLiveRequestedRel));
}

void DeterminismMode::EndRun(std::string_view reason) { Finish(std::string(reason)); }

void DeterminismMode::Disable(std::string_view reason, const std::exception* failure)
{
    std::string message = "[DET] DISABLED: " + std::string(reason);
    if (failure) message += " — " + TypeName(typeid(*failure)) + ": " + failure->what();
    GameLog::Error(message, failure);
    // A failure may come before OpenLog or without any run, so both are tested. The line must be
    // written before Finish, which lets go of the run.
    if (_run && _run->log) _run->log->WriteDisabled(FixedFrame, reason);
    Finish("disabled: " + std::string(reason));
}

void DeterminismMode::Finish(const std::string& reason)
{
    if (!IsActive) return;
    // Cleared first, so that a call of EndRun or Disable from one of the steps below returns at
    // once instead of ending the run twice.
    IsActive = false;
    // keeps the run's data until the end of this function. A step that is still running may keep them even longer, so
    // destroying them here wouldn't close their connections: this is done below.
    const std::shared_ptr<DeterminismRun> run = _run;
    GoOnAfterFailure("fight hand-back", [] { Fight->EndRun(); });
    // Must come before the services go back: the notes describe the coroutines and the sync test
    // as the run left them, and the footer needs the draw count of the run's own random numbers.
    GoOnAfterFailure("finish bookkeeping", [&] { WriteClosingNotes(reason); });
    ReturnServicesToEngine();
    run->connections.clear();
    // A step that is still running compares `_run` with the pointer it kept, and skips the rest of
    // its work once they differ.
    _run = nullptr;
    RestoreDefaults();
}

void DeterminismMode::WriteClosingNotes(const std::string& reason)
{
    // There is no log if the run failed before OpenLog.
    if (!_run->log) return;
    DeterminismRunLog& log = *_run->log;
    log.WriteNote("finished", reason);
    log.WriteNote("fixedStepCoroutines", FixedStepCoroutines::Describe());
    if (DeterminismSyncTest::IsOn) log.WriteNote("synctest", DeterminismSyncTest::Describe());
    log.WriteFooter(FixedFrame, _run->lastHash, Rng->DrawCount(), RoundBeganAt);
}

/// Gives back everything that the run has taken over from the engine.
void DeterminismMode::ReturnServicesToEngine()
{
    GoOnAfterFailure("timers hand-back", [] {
        // Must happen while the run's scheduler is still installed, so before RestoreDefaults
        // replaces it. There is none if the engine kept the time.
        if (FixedStepDeferredScheduler* scheduler = FixedStepScheduler()) scheduler->HandToEngine();
    });
    GoOnAfterFailure("fixed-step coroutines hand-back", FixedStepCoroutines::Deactivate);
    GoOnAfterFailure("synctest reset", DeterminismSyncTest::Reset);
    GoOnAfterFailure("lockstep end", [] { Match->EndRun(_run->log.get()); });
}
