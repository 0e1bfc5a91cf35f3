/*
 * Links the determinism layer to the running fight: it lists the fight's objects, writes its
 * state, runs its steps, and sets up and ends recordings and replays. BeginRun keeps the log and
 * prepares a recorder or a replay. From then on BeginStep and EndStep take the fighters' animators
 * over, tick the systems, capture input and end the run when a replayed recording is over. EndRun
 * saves, reports and gives everything back; a non-null m_log marks a run that it still has to end.
 */
#include "fight/replay/FightInRuns.h"

#include "determinism/proof/DeterminismRunLog.h"
#include "determinism/run/DeterminismArming.h"
#include "determinism/run/RunFailures.h"
#include "determinism/services/FixedStepCoroutines.h"
#include "determinism/snapshot/DeterminismStateRing.h"
#include "determinism/snapshot/FightStateWriter.h"
#include "engine/anim/Animator.h"
#include "engine/base/Fields.h"
#include "engine/base/program/Log.h"
#include "engine/data/Files.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/TutorialManager.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/BasicMoves.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/replay/DeterminismReplayInputController.h"
#include "fight/replay/DeterminismReplayWire.h"
#include "fight/tables/DeterminismRootMotionTable.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "game/GameManager.h"

#include <algorithm>

namespace {

std::array<Ref<ControlsScript>, 2> Fighters() { return {KRN::p1ControlsScript, KRN::p2ControlsScript}; }

// Null if the fighter, the move set or the control is missing, so callers need to test only the
// result.
Ref<AnimatorControl> WrapperOf(const Ref<ControlsScript>& fighter)
{
    return fighter && fighter->myMoveSetScript ? fighter->myMoveSetScript->animatorControl : nullptr;
}

// A system that the fight doesn't have is skipped, so callers pass their references untested.
template <class T> void Tick(const Ref<T>& system)
{
    if (system) system->DeterminismFixedTick();
}

// Presence is written first, so a missing fighter still leaves an entry: "p2.present" is false and
// nothing else follows for that side.
void WriteFighter(FightStateWriter& writer, const std::string& prefix, const Ref<ControlsScript>& fighter)
{
    writer.Add(prefix + ".present", static_cast<bool>(fighter));
    if (fighter) fighter->DeterminismWriteState(writer, prefix);
}

std::string NameOf(const KRNCharacterInfo* player) { return player ? player->characterName : "<null>"; }

}

// Prefers the animator found through the move set's animatorControl, and falls back to the
// fighter's own if there is no control or it has none.
Animator* AnimatorOf(ControlsScript* fighter)
{
    if (!fighter) return nullptr;
    if (fighter->myMoveSetScript && fighter->myMoveSetScript->animatorControl)
        if (auto* animator = fighter->myMoveSetScript->animatorControl->Get<Animator>()) return animator;
    return fighter->Get<Animator>();
}

void FightInRuns::Install()
{
    // Lives until the program ends, so the pointer in DeterminismMode stays valid. A second
    // Install sets the same object again, with its state kept.
    static FightInRuns fight;
    DeterminismMode::Fight = &fight;
}

// --- Its state

void FightInRuns::WriteState(FightStateWriter& writer)
{
    WriteFighter(writer, "p1", KRN::p1ControlsScript);
    WriteFighter(writer, "p2", KRN::p2ControlsScript);
    writer.Add("timer", KRN::timer);
    // Without a config the round is written as -1, so the entry exists in either case.
    writer.Add("round", KRN::config ? KRN::config->currentRound : -1);
}

/// Logs a warning if some of the fighter's moves weren't marked as unchangeable (Heap::Freeze) when they were loaded.
/// They do no harm, but each saved state then has a copy of them.
static void WarnOfUnfrozenMoves(const MoveSetScript& moveSet)
{
    // Each entry of attackMoves is dereferenced, so the list must not hold null pointers.
    const auto unfrozen = std::ranges::count_if(moveSet.attackMoves,
                                                [](const Ptr<MoveInfo>& move) { return !move.Target()->IsFrozen(); });
    if (unfrozen > 0)
        Log::Warning("[Determinism] " + std::to_string(unfrozen) + " moves of " + moveSet.Name() +
                     " aren't frozen: every saved state holds them");
}

/// The basic moves of both fighters.
std::vector<HeapObject*> FightInRuns::Definitions()
{
    std::vector<HeapObject*> moves;
    for (const Ref<ControlsScript>& fighter : Fighters()) {
        if (!fighter || !fighter->myMoveSetScript || !fighter->myMoveSetScript->basicMoves) continue;
        WarnOfUnfrozenMoves(*fighter->myMoveSetScript);
        Described* basicMoves = fighter->myMoveSetScript->basicMoves.Get();
        // Finds the moves through the field descriptions instead of a list of names, so a move
        // that is added to the described fields is included without a change here. The cast also
        // drops empty pointers, since dynamic_cast of null gives null.
        for (const Field& field : FieldsOf(*basicMoves).All())
            if (field.type->kind == FieldKind::Ptr)
                if (HeapObject* move = static_cast<AnyPtr*>(field.In(basicMoves))->Target();
                    dynamic_cast<BasicMoveInfo*>(move))
                    moves.push_back(move);
    }
    return moves;
}

std::vector<FightInRuns::Contestant> FightInRuns::Contestants()
{
    // The loop below relies on p1 being at index 0 and p2 at index 1. Partners may only be added
    // behind them.
    std::vector<Contestant> contestants{{"p1", KRN::p1ControlsScript}, {"p2", KRN::p2ControlsScript}};
    for (size_t side = 0; side < 2; ++side) {
        // A copy and not a reference, because push_back below can move the vector's elements while
        // this fighter is still being compared.
        const Ref<ControlsScript> inRing = contestants[side].fighter;
        if (!inRing || !inRing->m_myTagPlayer || !inRing->m_myTagPlayer->m_myTeam) continue;
        const auto& team = inRing->m_myTagPlayer->m_myTeam->m_playerList;
        // The index counts the whole team, including the fighter in the ring. If team[0] is
        // fighting for side 1, the partner is "p1.team[1]"; after a tag the partner becomes "p1"
        // and the first fighter "p1.team[0]". The names thus follow the place, not the person.
        for (size_t i = 0; i < team.size(); ++i)
            if (const Ref<ControlsScript>& member = team[i]->m_controlScript; member && member != inRing)
                contestants.push_back({contestants[side].name + ".team[" + std::to_string(i) + "]", member});
    }
    return contestants;
}

std::vector<IDeterministicFight::Figure> FightInRuns::Figures()
{
    std::vector<Figure> figures;
    // Absent fighters keep their entry, with a null object and a null animator, so the first two
    // figures always belong to p1 and p2.
    for (auto& [name, fighter] : Contestants())
        figures.push_back({name, fighter ? &fighter->Object() : nullptr, AnimatorOf(fighter.Get())});
    return figures;
}

std::vector<IDeterministicFight::Part> FightInRuns::Parts()
{
    std::vector<Part> parts;
    for (const auto& [name, fighter] : Contestants()) {
        // Unlike in Figures, an absent fighter gets no entry here.
        if (!fighter) continue;
        for (Component* component : fighter->Object().GetAllInChildren<Component>(true))
            // skips the components of weapons that are put away
            if (Ref<Component>(component)) parts.push_back({name, component});
        parts.push_back({name, fighter->myInfo.get()});
    }
    // Added without a test, so the object of this part is null if there is no config.
    parts.push_back({"fight", KRN::config.get()});
    return parts;
}

/// Restores an earlier step, and destroys the objects that carry the camera in moves which only begin after it.
void FightInRuns::GoBack(const std::function<void()>& restore)
{
    // The rigs must be noted before the restore. Afterwards the fighters' fields hold the values
    // of the earlier step, and a rig created since then could no longer be found through them.
    std::array<CameraRig, 2> rigs;
    for (size_t i = 0; i < 2; ++i)
        if (const Ref<ControlsScript> fighter = Fighters()[i]) rigs[i] = fighter->rig;
    restore();
    for (size_t i = 0; i < 2; ++i) {
        // Asked for again, because the restore can bring another fighter into the ring. The noted
        // rig is matched by side.
        const Ref<ControlsScript> fighter = Fighters()[i];
        if (!fighter) continue;
        // Caught separately for each fighter, so that a missing object on one side doesn't prevent
        // the clean-up on the other.
        try {
            bool wasRescued = false;
            DeterminismStateRing::RigsDestroyed += fighter->DeterminismDestroyOrphanedRig(rigs[i], wasRescued);
            DeterminismStateRing::CameraRescues += wasRescued;
        } catch (const Missing& missing) {
            Log::Warning(std::string("[Determinism] E11 rig clean-up threw: ") + missing.what());
        }
    }
}

// --- Its steps

bool FightInRuns::HasSteps()
{
    // The search is repeated in each call until a KRN is found, and again if the reference has
    // become null.
    if (!m_hub) m_hub = Scenes::FindComponent<KRN>();
    return !!m_hub;
}
// Uses m_hub without a test, so HasSteps must have returned true before.
void FightInRuns::RunStep() { m_hub->DeterminismRunFixedStep(); }

// Ticks energy first, then the level, then the health of p1 and p2. Keep this order: a replay can
// only match its recording if both update the systems in the same sequence.
void FightInRuns::BeginStep()
{
    TakeAnimators();
    if (const Ref<LevelManager> level = KRN::MyLevelManager) {
        Tick(level->m_playerEnergySystem);
        Tick(level->m_opponentEnergySystem);
        Tick(level);
    }
    for (const Ref<ControlsScript>& fighter : Fighters())
        if (fighter) Tick(fighter->m_healthManager);
}

void FightInRuns::EndStep()
{
    TakeAnimators(); // lets the steps drive the clips of a fighter who has just come in, before a frame moves them
    // Comes before EndWithRecording, so that the input of this step is captured before the run can
    // be ended.
    if (m_recorder) m_recorder->Capture(DeterminismMode::FixedFrame);
    EndWithRecording();
    if (!FixedStepCoroutines::IsOn) return;
    for (const Ref<ControlsScript>& fighter : Fighters())
        if (fighter) fighter->DeterminismEndOfStep();
}

/// Ends the fight when its recording is over. Otherwise the fighters would stand there for ever, or stay in a hold.
void FightInRuns::EndWithRecording()
{
    // The comparison is strict so that the last recorded step is still played: with a last step of
    // 600, the run ends when 601 is reached. Before the round begins RoundBeganAt is negative and
    // nothing is counted. Without a replay m_lastStep is empty.
    if (m_lastStep && DeterminismMode::RoundBeganAt >= 0 && DeterminismMode::SinceRoundBegan() > *m_lastStep)
        DeterminismMode::EndRun("recording over");
}

/// Lets the fixed steps drive the fighters' clips, from the first step on which both can move. Called in each step,
/// since fighters are tagged in, and since AnimatorControl is set up again when the stance changes.
void FightInRuns::TakeAnimators()
{
    const Ref<AnimatorControl> wrappers[] = {WrapperOf(KRN::p1ControlsScript), WrapperOf(KRN::p2ControlsScript)};
    // Takes neither animator until both exist, so both sides change over in the same step.
    if (!wrappers[0] || !wrappers[1]) return;
    // Must be read before the loop, which fills the list.
    const bool isFirst = m_steppedAnimators.empty();
    for (const Ref<AnimatorControl>& wrapper : wrappers) {
        // The old setting is saved only when a wrapper is first seen. In a later step it would
        // already be the true that the next line sets, and GiveBackAnimators would then leave the
        // clips to the steps for good.
        if (std::ranges::find(m_steppedAnimators, wrapper, &SteppedAnimator::wrapper) == m_steppedAnimators.end())
            m_steppedAnimators.push_back({wrapper, wrapper->overrideAnimatorUpdate});
        wrapper->overrideAnimatorUpdate = true;
        // A disabled animator isn't advanced by the frames, which would otherwise move the clips
        // in addition to the steps.
        if (wrapper->animator) wrapper->animator->SetEnabled(false);
    }
    if (isFirst) LogAnimators();
}

// Called only after the first filling of the list, when its front belongs to p1 and its back to
// p2. A fight taken over at frame 120 gives "sim-stepped@F120 overrideWas=False/False".
void FightInRuns::LogAnimators() const
{
    auto text = [](const SteppedAnimator& stepped) { return stepped.wasStepped ? "True" : "False"; };
    m_log->WriteNote("animatorPolicy", "sim-stepped@F" + std::to_string(DeterminismMode::FixedFrame) + " overrideWas=" +
                                           text(m_steppedAnimators.front()) + "/" + text(m_steppedAnimators.back()));
}

void FightInRuns::GiveBackAnimators()
{
    // The exchange empties the list before anything is restored, so a second call does nothing and
    // the next run logs its first takeover again.
    for (const auto& [wrapper, wasStepped] : std::exchange(m_steppedAnimators, {})) {
        // Skips wrappers that are gone, and those whose clips the steps already drove before the
        // run.
        if (!wrapper || wasStepped) continue;
        wrapper->overrideAnimatorUpdate = false;
        if (wrapper->animator) wrapper->animator->SetEnabled(true);
    }
}

// --- Its runs

void FightInRuns::BeginRun(const DeterminismArmFile& arm, DeterminismRunLog& log)
{
    // Set before anything that can throw, since EndRun does nothing without it. Only the address
    // is kept, so the log must exist until EndRun has finished.
    m_log = &log;
    // Both connections stay in m_connections until EndRun clears them, so these handlers belong to
    // one run.
    m_connections.push_back(KRN::OnRoundBegins.Connect([](int) { DeterminismMode::OnRoundBegins(); }));
    m_connections.push_back(KRN::OnGameEnds.Connect([](auto, auto) { DeterminismMode::EndRun("game ended"); }));
    if (arm.IsRecord()) {
        // Without a name in the arm file, the run's ID makes one: the ID "A1" gives
        // "determinism-input-A1.txt".
        m_recordingName =
            arm.inputFile.empty() ? "determinism-input-" + DeterminismMode::RunId + ".txt" : arm.inputFile;
        DeterminismArming::PathForRun(m_recordingName); // reports an invalid name now rather than after the fight
        // From here on each EndStep captures the input, because it only tests whether the recorder
        // exists.
        m_recorder.emplace();
    }
    if (arm.IsReplay()) StartReplay(arm.inputFile);
    if (arm.IsReplay() || arm.IsLockstep()) DeterminismRootMotionTable::Configure(&arm, &log);
}

// Reads, parses and installs the recording. A failure in any of these throws InvalidOperation with
// the reason, so a run can't go on as a replay without its input.
void FightInRuns::StartReplay(const std::string& fileName)
{
    if (fileName.empty()) throw InvalidOperation("replay armed without inputFile");
    const Result<std::string> text = Files::Read(DeterminismArming::PathForRun(fileName));
    // An error from reading is passed on as the error of the recording, so one test below covers
    // both.
    const Result<InputRecording> recording = text ? InputRecording::Load(*text) : Failure{text.Error()};
    if (!recording) throw InvalidOperation(fileName + ": " + recording.Error());
    m_log->WriteNote("replayOf", fileName);
    m_log->WriteNote("replayEdges", std::to_string(recording->Edges().size()));
    if (Result<void> done = DeterminismReplayWire::Install(*recording); !done)
        throw InvalidOperation("replay wire: " + done.Error());
    // Set last, so that only a replay that was installed can end the run by its length.
    m_lastStep = recording->LastStep();
}

IDeterministicFight::LineUp FightInRuns::GetLineUp()
{
    // The placeholder names remain if there is no tag manager.
    LineUp lineUp{{"<no tag manager>", "<no tag manager>"},
                  {NameOf(KRN::GetPlayer1()), NameOf(KRN::GetPlayer2())},
                  TutorialManager::TutorialActive()};
    if (const auto* teams = GameManager::Manager<TagManager>())
        lineUp.names = {teams->GetActivePlayerName(), teams->GetActiveOpponentName()};
    return lineUp;
}

void FightInRuns::EndRun()
{
    // Makes a second call harmless, and also a call without a run.
    if (!m_log) return;
    m_lastStep.reset();
    // Saving and each restoring step are handed over separately, so that a failure in one needn't
    // keep the others from running.
    GoOnAfterFailure("saving the recording", [this] { SaveRecording(); });
    // Has to come before the uninstall, which destroys the controllers whose counts are logged.
    // The root-motion note likewise comes before the reset of its table.
    if (DeterminismReplayWire::IsInstalled()) LogReplay();
    if (DeterminismRootMotionTable::Enabled) m_log->WriteNote("rootMotion", DeterminismRootMotionTable::Describe());
    GoOnAfterFailure("animator restore", [this] { GiveBackAnimators(); });
    GoOnAfterFailure("replay uninstall", DeterminismReplayWire::Uninstall);
    GoOnAfterFailure("root-motion table reset", DeterminismRootMotionTable::Reset);
    m_connections.clear();
    // Cleared last, because the steps above still write their notes to the log.
    m_log = nullptr;
}

void FightInRuns::SaveRecording()
{
    // Takes the recorder out first, so that it can't be saved twice, even if the saving throws.
    const auto recorder = std::exchange(m_recorder, std::nullopt);
    if (!recorder) return;
    const InputRecording recording = recorder->Finish(DeterminismMode::RoundBeganAt, Time::FixedDelta());
    // The note "recordingSaved" appears only if the file was written. The number of edges is
    // logged either way.
    if (Files::Write(DeterminismArming::PathForRun(m_recordingName), recording.Save()))
        m_log->WriteNote("recordingSaved", m_recordingName);
    m_log->WriteNote("recordingEdges", std::to_string(recording.Edges().size()));
}

void FightInRuns::LogReplay()
{
    // The member pointer selects the count, and the player's number completes the key, as in
    // "replayFramesWithInputP1". A side without a replay controller gets no note.
    auto note = [&](const char* key, int DeterminismReplayInputController::* count) {
        for (int player : {1, 2})
            if (const auto* controller = DeterminismReplayWire::Controller(player))
                m_log->WriteNote(key + std::to_string(player), std::to_string(controller->*count));
    };
    note("replayFramesWithInputP", &DeterminismReplayInputController::FramesWithInput);
    note("replayResolvedActionsP", &DeterminismReplayInputController::ResolvedActions);
    note("replayUnresolvedActionsP", &DeterminismReplayInputController::UnresolvedActions);
}
