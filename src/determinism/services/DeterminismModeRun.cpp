// How a run begins and ends.
#include "determinism/proof/DeterminismReplayInputController.h"
#include "determinism/proof/DeterminismReplayWire.h"
#include "determinism/proof/DeterminismRunLog.h"
#include "determinism/proof/DeterminismSyncTest.h"
#include "determinism/proof/RngSiteRecorder.h"
#include "determinism/services/DeterminismArming.h"
#include "determinism/services/DeterminismRun.h"
#include "determinism/services/EngineDeferredScheduler.h"
#include "determinism/services/EngineDeterministicMath.h"
#include "determinism/services/EngineGameClock.h"
#include "determinism/services/EngineRandomSource.h"
#include "determinism/services/FixedStepCoroutines.h"
#include "determinism/services/FixedStepDeferredScheduler.h"
#include "determinism/services/FixedStepGameClock.h"
#include "determinism/services/IDeterminismPolicy.h"
#include "determinism/services/MathFingerprint.h"
#include "determinism/services/Pcg32RandomSource.h"
#include "determinism/services/SoftwareDeterministicMath.h"
#include "determinism/tables/DeterminismRootMotionTable.h"
#include "engine/base/EngineOptions.h"
#include "engine/base/TypeName.h"
#include "engine/data/DateTime.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/engine/KRN.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "localmp/LocalMpCountdownSync.h"
#include "localmp/LocalMpFightStartTiming.h"
#include "localmp/LocalMpLockstep.h"
#include "localmp/LocalMpLockstepTalents.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/LocalMpPropClock.h"
#include "modes/TutorialManager.h"
#include "services/logging/GameLog.h"
#include "services/platform/Device.h"

#include <fmt/format.h>
#include <unistd.h>

namespace {

// Passed on as functions, so that the services can read the frame as it is when they ask, not as
// it was when the run began.
int CurrentFrame() { return DeterminismMode::FixedFrame; }
int CurrentRoundBegan() { return DeterminismMode::RoundBeganAt; }

template <class T> std::string ClassName(const T& service) { return TypeName(typeid(service)); }

/// File names of a run are made of what an arm file says.
std::string PathFor(const std::string& fileName)
{
    if (!Files::IsInside(fileName)) throw InvalidOperation("no place for a file named " + fileName);
    return DeterminismArming::PathFor(fileName);
}

std::optional<DeterminismArmFile> LoadArmFile()
{
    std::string ignored; // a file that can't be read arms nothing
    if (!DeterminismArming::ArmFileAllowed(LocalMpMatchContext::IsLocalMpMatch(), Engine::isDevelopmentBuild))
        return std::nullopt;
    return DeterminismArming::TryLoad(ignored);
}

DeterminismArmFile LockstepArm()
{
    auto arm = LocalMpLockstep::CreateArm();
    if (!arm) throw InvalidOperation("lockstep match without a lockstep StartMatch");
    return *arm;
}

void NoteReplay(DeterminismRunLog& log)
{
    // The member pointer picks the counter and the player's number completes the key, so player
    // 2's first note is "replayFramesWithInputP2". A player without a controller gets no note.
    auto note = [&](const char* key, int DeterminismReplayInputController::*count) {
        for (int player : {1, 2})
            if (const auto* controller = DeterminismReplayWire::Controller(player))
                log.WriteNote(key + std::to_string(player), std::to_string(controller->*count));
    };
    note("replayFramesWithInputP", &DeterminismReplayInputController::FramesWithInput);
    note("replayResolvedActionsP", &DeterminismReplayInputController::ResolvedActions);
    note("replayUnresolvedActionsP", &DeterminismReplayInputController::UnresolvedActions);
}

/// The end of a run goes on whatever fails.
template <class Work> void Try(std::string_view what, Work work)
{
    try {
        work();
    } catch (const std::exception& failure) {
        GameLog::Error(fmt::format("[DET] {} threw: {}", what, failure.what()));
    }
}

std::string NameOf(const KRNCharacterInfo* player) { return player ? player->characterName : "<null>"; }

std::string ActiveName(bool player)
{
    const TagManager* teams = GameManager::m_instance ? GameManager::m_instance->m_tagManager.get() : nullptr;
    if (!teams) return "<no tag manager>";
    return player ? teams->GetActivePlayerName() : teams->GetActiveOpponentName();
}

}

void DeterminismMode::OnFightSetupBegin()
{
    // Exceptions from the start of a run end in Disable, so the fight begins without a run instead
    // of failing.
    EndRunOnFailure("setup threw", [] {
        // Setup may be called again before the first fixed step. The run is then kept, and the
        // random numbers start over from the seed, so that draws of the earlier call don't shift
        // those of this one.
        if (IsActive && FixedFrame < 0) {
            ++_run->setupCalls;
            Rng->Reset(Seed);
            ResetBootStreams();
            return _run->log->WriteNote("setupCalls", std::to_string(_run->setupCalls));
        }
        Finish("a new fight started while a run was active");
        // RestoreDefaults builds its clock from the ended run's clock for the sake of the old
        // fight, so a new fight needs a fresh one.
        Clock = std::make_shared<EngineGameClock>();

        std::optional<DeterminismArmFile> arm = LoadArmFile();
        const bool isLockstep = LocalMpMatchContext::IsLockstepMatch();
        std::string reason;
        if (!Policy->ShouldActivate(arm ? &*arm : nullptr, LocalMpMatchContext::IsLocalMpMatch(), isLockstep, reason))
            return;
        // The policy may say yes without an arm file. A lockstep match then supplies the settings,
        // and another fight runs with the defaults of DeterminismArmFile.
        if (!arm) arm = isLockstep ? LockstepArm() : DeterminismArmFile();
        Activate(*arm, reason);
    });
}

// The order matters: the services need Seed and RunId, the log's header names the services, and
// the Start methods need the open log. If one of these steps throws, Disable can still take down
// the half-started run, because _run and IsActive are set first.
void DeterminismMode::Activate(const DeterminismArmFile& arm, const std::string& reason)
{
    _run = std::make_shared<DeterminismRun>();
    _run->arm = arm;
    IsActive = true;
    InFixedStep = false;
    FixedFrame = RoundBeganAt = -1;
    Seed = static_cast<uint64_t>(arm.seed);
    Mode = arm.mode.empty() ? DeterminismArmFile::ModeHashOnly : arm.mode;
    RunId = arm.runId.empty() ? Mode + "-" + DateTime::Now().ToText("yyyyMMdd-HHmmss") : arm.runId;

    ApplyServices();
    ResetBootStreams();
    OpenLog(reason);
    if (arm.IsRecord()) StartRecording();
    if (arm.IsLockstep()) StartLockstep();
    if (arm.IsReplay()) StartReplay();
    // The run owns these connections, and Finish clears them, so an ended run no longer hears of
    // rounds or of the game's end.
    _run->connections.push_back(KRN::OnRoundBegins.Connect([](int) { HandleRoundBegins(); }));
    _run->connections.push_back(KRN::OnGameEnds.Connect([](auto, auto) { Finish("game ended"); }));
    if (!arm.sticky && !arm.IsLockstep()) DeterminismArming::Delete();
}

void DeterminismMode::ApplyServices()
{
    const DeterminismArmFile& arm = _run->arm;
    _fightIsLive = false;
    // The generator is chosen in layers: the seeded one is the default, RngEngine replaces it, and
    // rngSites wraps a recorder around whichever was chosen. The recorder is given the frames
    // since the round began, or -9999 before that.
    Rng = std::make_shared<Pcg32RandomSource>(Seed);
    if (Text::EqualsIgnoringCase(arm.rng, DeterminismArmFile::RngEngine)) Rng = std::make_shared<EngineRandomSource>();
    if (arm.rngSites)
        Rng = std::make_shared<RngSiteRecorder>(
            Rng, [] { return RoundBeganAt < 0 ? -9999 : SinceRoundBegan(); },
            PathFor("determinism-" + RunId + "-rng.txt"));
    FixedStepCoroutines::Clear();
    DrivesRenderTickers = !Text::EqualsIgnoringCase(arm.c2, DeterminismArmFile::C2Off);
    // With c2 off, the run leaves the clock, the mathematics and the scheduler as it found them;
    // the random source chosen above still applies.
    if (!DrivesRenderTickers) return;

    Clock = std::make_shared<FixedStepGameClock>(CurrentFrame, Time::FixedDelta(),
                                                 arm.IsLockstep() ? CurrentRoundBegan : nullptr);
    Math = std::make_shared<SoftwareDeterministicMath>();
    std::shared_ptr<IDeferredScheduler> engineTimers;
    if (Text::EqualsIgnoringCase(arm.c3, DeterminismArmFile::C3Off))
        engineTimers = std::make_shared<EngineDeferredScheduler>();
    // Values below 1 count as not set: 0 gives DefaultFightLiveFrame, while 1 is taken as it is.
    const int fightLiveFrame = arm.fightLiveFrame < 1 ? DeterminismArmFile::DefaultFightLiveFrame : arm.fightLiveFrame;
    auto scheduler = std::make_shared<FixedStepDeferredScheduler>(CurrentFrame, CurrentRoundBegan, Time::FixedDelta(),
                                                                  fightLiveFrame, engineTimers);
    Scheduler = scheduler;
    if (arm.IsLockstep()) LocalMpCountdownSync::Attach(*scheduler);
    _run->connections.push_back(scheduler->FightLiveFired.Connect(HandleFightLive));
    // Routines follow the timers: they move to the fixed steps only if the scheduler's timers run
    // there, too, so that waits and delays are counted in the same way.
    if (scheduler->TimersOnFixedStep()) FixedStepCoroutines::Activate(CurrentFrame, Time::FixedDelta());
}

void DeterminismMode::RestoreDefaults()
{
    _fightIsLive = DrivesRenderTickers = false;
    Rng = std::make_shared<EngineRandomSource>();
    // The argument is read before the assignment lets go of the old clock, so the new one can
    // still be built from it.
    Clock = std::make_shared<EngineGameClock>(*Clock); // the fight may go on
    Scheduler = std::make_shared<EngineDeferredScheduler>();
    Math = std::make_shared<EngineDeterministicMath>();
}

void DeterminismMode::OpenLog(const std::string& reason)
{
    // The recorder is looked through, so that the log names the generator itself; rngSites tells
    // separately whether its draws are recorded.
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
        {"device", Device::Model()},
        {"os", Device::OperatingSystem()},
        {"abi", sizeof(void*) == 8 ? "64bit" : "32bit"},
        {"why", reason},
    };
    _run->log = std::make_shared<DeterminismRunLog>(PathFor("determinism-" + RunId + ".log"));
    _run->log->WriteHeader(header);
}

void DeterminismMode::StartRecording()
{
    // A reference, so that a name made up here also ends up in the arm, where WriteClosingNotes
    // reads it to save the recording.
    std::string& fileName = _run->arm.inputFile;
    if (fileName.empty()) fileName = "determinism-input-" + RunId + ".txt";
    PathFor(fileName); // fails now rather than after the fight
    _run->recorder.emplace();
}

void DeterminismMode::StartLockstep()
{
    _run->log->WriteNote("lockstepInputDelay", std::to_string(LocalMpMatchContext::LockstepInputDelay()));
    std::string error;
    if (!LocalMpLockstep::InstallInputs(CurrentFrame, CurrentRoundBegan, error))
        throw InvalidOperation("lockstep inputs: " + error);
    // The table gets plain pointers to what the run owns; HandBack resets it before Finish lets go
    // of _run.
    DeterminismRootMotionTable::Configure(&_run->arm, _run->log.get());
}

void DeterminismMode::StartReplay()
{
    const std::string& fileName = _run->arm.inputFile;
    if (fileName.empty()) throw InvalidOperation("replay armed without inputFile");
    Result<std::string> text = Files::Read(PathFor(fileName));
    // A file that can't be read and one that can't be parsed end up in the same Result, so one
    // check covers both.
    Result<InputRecording> recording = text ? InputRecording::Load(*text) : Failure{text.Error()};
    if (!recording) throw InvalidOperation(fileName + ": " + recording.Error());
    _run->log->WriteNote("replayOf", fileName);
    _run->log->WriteNote("replayEdges", std::to_string(recording->Edges().size()));
    std::string error;
    if (!DeterminismReplayWire::Install(*recording, error)) throw InvalidOperation("replay wire: " + error);
    DeterminismSyncTest::Configure(&_run->arm, _run->log.get());
    DeterminismRootMotionTable::Configure(&_run->arm, _run->log.get());
}

void DeterminismMode::HandleRoundBegins()
{
    // If the event comes again, RoundBeganAt is already set and nothing happens, so relative
    // frames keep counting from the first round.
    if (!IsActive || RoundBeganAt >= 0) return;
    RoundBeganAt = FixedFrame;
    EndRunOnFailure("round-begin handler threw", [] {
        if (IsLockstep()) {
            // Comes before the notes and the fingerprint, so that they describe the fighters as
            // the fight goes on with them.
            LocalMpLockstep::CanonicalizeAtRoundStart();
            LocalMpLockstep::NoteFightersAtRoundStart();
        }
        DeterminismRunLog& log = *_run->log;
        log.WriteRoundBegan(FixedFrame);
        if (IsLockstep()) LocalMpFightStartTiming::NoteRoundBegan();

        const std::string p1 = ActiveName(true), p2 = ActiveName(false);
        log.WriteNote("p1", p1);
        log.WriteNote("p2", p2);
        log.WriteNote("p1Class", NameOf(KRN::GetPlayer1()));
        log.WriteNote("p2Class", NameOf(KRN::GetPlayer2()));
        log.WriteNote("setupCallsAtRound", std::to_string(_run->setupCalls));
        log.WriteNote("fighters", LocalMpLockstep::FighterFingerprint());
        log.WriteNote("tutorialActive", TutorialManager::TutorialActive() ? "1" : "0");
        const DeterminismArmFile& arm = _run->arm;
        // Written only if the arm names a class and the active name differs, so a log without
        // p1Expected had either a match or no expectation.
        if (!arm.p1Class.empty() && arm.p1Class != p1) log.WriteNote("p1Expected", arm.p1Class);
        if (!arm.p2Class.empty() && arm.p2Class != p2) log.WriteNote("p2Expected", arm.p2Class);
    });
}

void DeterminismMode::HandleFightLive(int rel)
{
    _fightIsLive = true;
    // Both numbers count fixed steps from the round's beginning: "R+180 (requested R+170)" would
    // mean that the fight went live ten steps later than asked.
    _run->log->WriteNote("fightLiveAt",
                         fmt::format("R+{} (requested R+{})", rel, FixedStepScheduler()->FightLiveRequestedRel));
    if (IsLockstep()) LocalMpLockstepTalents::OnFightLive();
}

void DeterminismMode::EndRun(std::string_view reason) { Finish(std::string(reason)); }

void DeterminismMode::Disable(std::string_view reason, const std::exception* failure)
{
    std::string message = "[DET] DISABLED: " + std::string(reason);
    if (failure) message += " — " + TypeName(typeid(*failure)) + ": " + failure->what();
    GameLog::Error(message, failure);
    // The log is missing if the start failed before OpenLog. This line must come before Finish,
    // which lets go of _run.
    if (_run && _run->log) _run->log->WriteDisabled(FixedFrame, reason);
    Finish("disabled: " + std::string(reason));
}

void DeterminismMode::Finish(const std::string& reason)
{
    if (!IsActive) return;
    // Cleared first, so that a call of Finish from within the clean-up returns at once instead of
    // starting over.
    IsActive = false;
    const std::shared_ptr<DeterminismRun> run = _run; // a step that is under way may still look at it
    // The notes come first, since HandBack resets the replay, the sync test and the motion table
    // that they describe, and RestoreDefaults replaces the Rng whose draws the footer counts.
    Try("finish bookkeeping", WriteClosingNotes);
    HandBack(reason);
    run->connections.clear();
    _run = nullptr;
    RestoreDefaults();
}

void DeterminismMode::WriteClosingNotes()
{
    if (!_run->log) return;
    DeterminismRunLog& log = *_run->log;
    if (_run->recorder) {
        const std::string& fileName = _run->arm.inputFile;
        const InputRecording recording = _run->recorder->Finish(RoundBeganAt, Time::FixedDelta());
        // If writing fails, the note recordingSaved is missing, while recordingEdges still tells
        // how much was recorded.
        if (Files::Write(PathFor(fileName), recording.Save())) log.WriteNote("recordingSaved", fileName);
        log.WriteNote("recordingEdges", std::to_string(recording.Edges().size()));
    }
    if (DeterminismReplayWire::IsInstalled()) NoteReplay(log);
    log.WriteNote("fixedStepCoroutines", FixedStepCoroutines::Describe());
    if (DeterminismSyncTest::IsOn) log.WriteNote("synctest", DeterminismSyncTest::Describe());
    if (DeterminismRootMotionTable::Enabled) log.WriteNote("rootMotion", DeterminismRootMotionTable::Describe());
    log.WriteFooter(FixedFrame, _run->lastHash, Rng->DrawCount(), RoundBeganAt);
}

/// Whatever the run had taken from the engine.
void DeterminismMode::HandBack(const std::string& reason)
{
    // Each step has its own Try, so that a failure in one is logged and the others still give back
    // their part.
    Try("animator restore", RestoreAnimationPolicy);
    Try("prop clock hand-back", LocalMpPropClock::End);
    Try("timers hand-back", [] {
        // Null if the run left the scheduler to the engine, as with c2 off; then there are no
        // timers to move.
        if (FixedStepDeferredScheduler* scheduler = FixedStepScheduler()) scheduler->HandToEngine();
    });
    Try("fixed-step coroutines hand-back", FixedStepCoroutines::Deactivate);
    Try("replay uninstall", DeterminismReplayWire::Uninstall);
    Try("synctest reset", DeterminismSyncTest::Reset);
    Try("root-motion table reset", DeterminismRootMotionTable::Reset);
    // The log is null here if the start failed before OpenLog had created it.
    Try("lockstep end", [&] { LocalMpLockstep::EndInputs(_run->log.get(), reason); });
}
