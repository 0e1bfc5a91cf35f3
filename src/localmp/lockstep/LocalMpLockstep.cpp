/*
 * Carries a lockstep fight from the message that starts it to its end. CreateArm and InstallInputs
 * both rely on the session's last start message and stop if it doesn't ask for lockstep.
 * InstallInputs begins the stream first, then connects the callbacks and installs the controllers,
 * and EndInputs takes these apart again. In between, the round-end gate, the desync handler and
 * the comparison of winners react to what the stream, the rollback and the session report. The
 * fingerprint functions reduce both fighters to one number, so that devices with different
 * fighters notice it before they compute different fights.
 */
#include "localmp/lockstep/LocalMpLockstep.h"

#include "determinism/proof/DeterminismRunLog.h"
#include "determinism/run/DeterminismArmFile.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/run/RunFailures.h"
#include "determinism/services/IRandomSource.h"
#include "determinism/services/MathFingerprint.h"
#include "engine/base/Fnv1a.h"
#include "engine/data/DateTime.h"
#include "engine/data/Text.h"
#include "fight/cards/Card.h"
#include "fight/cards/Deck.h"
#include "fight/cards/PlayerDeck.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/diagnosis/LocalMpFightFrameRate.h"
#include "localmp/diagnosis/LocalMpLockstepTestCards.h"
#include "localmp/lockstep/LocalMpCountdownSync.h"
#include "localmp/lockstep/LocalMpJumbotronSync.h"
#include "localmp/lockstep/LocalMpLockstepInputController.h"
#include "localmp/lockstep/LocalMpLockstepQte.h"
#include "localmp/lockstep/LocalMpLockstepSpecials.h"
#include "localmp/lockstep/LocalMpLockstepStream.h"
#include "localmp/lockstep/LocalMpLockstepSynthetic.h"
#include "localmp/lockstep/LocalMpLockstepTalents.h"
#include "localmp/lockstep/LocalMpLockstepWire.h"
#include "localmp/lockstep/LocalMpRollback.h"
#include "localmp/lockstep/LockstepSwitches.h"
#include "localmp/lockstep/timing/LocalMpLockstepCatchUp.h"
#include "localmp/match/LocalMpMatchTuning.h"
#include "localmp/session/LocalMpLockstepCapability.h"
#include "localmp/session/LocalMpLog.h"
#include "localmp/session/LocalMpSessionService.h"
#include "roster/CharacterDetails.h"

#include <bit>
#include <fmt/format.h>

namespace {

// Developers place these files among the logs to switch a test on.
constexpr const char* dumpEveryFile = "localmp-lockstep-dumpevery.on";
constexpr const char* rngSitesFile = "localmp-lockstep-rngsites.on";
constexpr const char* noFighterCheckFile = "localmp-lockstep-nofightercheck.on";

// What the match listens to. Clearing or replacing the list disconnects all of it. The list is
// allocated once and never destroyed, so no connection is cut while the program's static objects
// are being torn down.
std::vector<Connection>& HeldConnections()
{
    static auto& hears = *new std::vector<Connection>;
    return hears;
}

// Null covers three cases: no session, no start message yet, or a match without lockstep. A caller
// that gets a message may therefore use LocalMpMatchContext::Session without testing it again.
const LocalMpProtocol::StartMatchPayload* LockstepStart()
{
    const LocalMpSessionService* session = LocalMpMatchContext::Session;
    const LocalMpProtocol::StartMatchPayload* start = session ? session->LastStartMatch() : nullptr;
    return start && start->lockstep ? start : nullptr;
}

// Falls back to 25 if the file yields no words, if its first word isn't a number, or if the number
// is below 1. "10" gives 10, and "0" gives 25.
int DumpEvery()
{
    constexpr int usual = 25;
    const std::vector<std::string> words = LockstepSwitches::Read(dumpEveryFile);
    const int wanted = words.empty() ? usual : Text::ToInt(words.front()).value_or(usual);
    return wanted < 1 ? usual : wanted;
}

// --- The end

/// Ends the round if its end is final. If its step ran on a prediction, a press that arrives late may undo the end; the
/// end is noted then, and false is returned.
bool EndRoundIfCertain(KRN::Player winner, KRN::Player)
{
    // Outside a running lockstep round there is nothing to hold back, so the end passes.
    if (!LocalMpLockstepStream::IsRunning() || LocalMpLockstepStream::RoundOver()) return true;
    const int player = winner == KRN::GetPlayer1() ? 1 : 2;
    // While rollback is active, the end is only noted here. LogRoundEnd ends the round later, when
    // EndConfirmed names the winner.
    if (LocalMpRollback::IsActive()) return LocalMpRollback::NoteEnd(LocalMpLockstepStream::Frame(), player), false;
    // Marks the round as over, so that a further call passes at the check above.
    LocalMpLockstepStream::SetRoundOver();
    return true;
}

/// The winners of the match: as this device has computed it, and as the host has told. 0: not known yet.
struct Winners
{
    int own = 0, told = 0;
} winners;

/// Logs whether the two devices agree about the winner. If they don't, the host's result counts.
void CompareWinners()
{
    // Both results lead here, because either may come first; the earlier call finds a 0 and
    // returns. On the host, `told` stays 0, so nothing is compared there.
    const auto [own, told] = winners;
    if (own == 0 || told == 0) return;
    if (own == told) return DeterminismMode::NoteFromLockstep("lockstepWinnerAgreed", fmt::format("P{}", own));
    LocalMpLog::Error(fmt::format("[LocalMP][lockstep] WINNER DISAGREES: this sim P{}, host reported P{}", own, told));
    DeterminismMode::NoteFromLockstep("lockstepWinnerDisagrees", fmt::format("sim P{} host P{}", own, told));
}

// Runs once rollback confirms an end that EndRoundIfCertain has held back. The loser is 3 -
// winner: 2 for winner 1, and 1 for winner 2.
void LogRoundEnd(int winner)
{
    DeterminismMode::NoteFromLockstep("lockstepWinner",
                                      fmt::format("P{} at R+{}", winner, LocalMpLockstepStream::Frame()));
    winners.own = winner;
    CompareWinners();
    KRN::OnRoundEnds(KRN::GetPlayer(winner).get(), KRN::GetPlayer(3 - winner).get());
}

// The flag chooses the kind of ending, not the step: step 0 can also come from ReportDesync, which
// raises negative steps to 0. The flag is set before the desync is raised, so it is already valid
// here.
void HandleDesync(int frame)
{
    DeterminismMode::NoteFromLockstep("lockstepDesyncAt", "R+" + std::to_string(frame));
    LocalMpSessionService* session = LocalMpMatchContext::Session;
    if (!session) return;
    LocalMpLockstepStream::Hashes().FightersDiffer ? session->EndLockstepMatchFightersDiffer()
                                                   : session->EndLockstepMatchDesync(frame);
}

// --- What both fighters are made of

class Fingerprint
{
public:
    // Hashes floating-point numbers by the bits of their float value, so even the smallest
    // difference counts, and 0.0 differs from -0.0. Whole numbers are widened with their sign
    // first: -1 gives the same 64 bits whether it was an int or a shorter type.
    template <class Number> void Add(Number value)
    {
        if constexpr (std::is_floating_point_v<Number>)
            hash = Fnv1a::Step64(hash, uint64_t(std::bit_cast<uint32_t>(static_cast<float>(value))));
        else
            hash = Fnv1a::Step64(hash, static_cast<uint64_t>(static_cast<int64_t>(value)));
    }
    // The comma fold adds the values from left to right. The order is part of the hash, so moving
    // an argument changes the fingerprint.
    template <class... Numbers> void AddAll(Numbers... values) { (Add(values), ...); }

    uint64_t hash = Fnv1a::Offset64;
};

// A fighter without a move map or deck adds nothing. The hash depends on the order in which the
// dictionary yields its cards, so equal decks must be walked in the same order on both devices. An
// entry without a card counts as cost -1 and still adds its key.
void AddDeck(Fingerprint& print, const ControlsScript& fighter)
{
    const Ptr<MoveMapBase> map = fighter.GetMyMoveMap();
    const Ptr<Deck> deck = map ? map->CurrentDeck() : nullptr;
    if (!deck) return;
    for (const auto& [key, card] : deck->m_cardDict) {
        print.hash = Fnv1a::Step64(print.hash, Fnv1a::Hash64(key));
        print.Add(card ? card->m_cost : -1.0f);
    }
}

// A missing fighter adds a marker instead of nothing, so that it influences the hash, too. Any
// value added to or removed from this list changes the fingerprint, so both devices need the same
// list to agree.
void AddFighter(Fingerprint& print, const ControlsScript* fighter)
{
    constexpr int nobody = 0xDEAD;
    if (!fighter) return print.Add(nobody);
    if (const CharacterDetails* own = fighter->m_CharacterDetailsRef.Get())
        print.AddAll(static_cast<int>(own->m_eNames), static_cast<int>(own->m_characterRarity), own->m_currentRank,
                     own->m_currentLevel, own->m_OverDriveLevel, own->m_Health, own->m_Damage, own->m_CharRating,
                     own->m_CritDamageClassBonus, own->m_CritPercentClassBonus, own->m_BlockPreventClassBonus);
    print.Add(fighter->myInfo ? static_cast<float>(fighter->myInfo->lifePoints) : -1.0f);
    AddDeck(print, *fighter);
}

// Goes by player number, not by who is local, so both devices hash the fighters in the same order.
// The talents' hash comes last.
uint64_t FighterFingerprintValue()
{
    Fingerprint print;
    for (int player : {1, 2}) AddFighter(print, KRN::GetControlsScript(player));
    return Fnv1a::Step64(print.hash, LocalMpLockstepTalents::Hash());
}

/// Gives player 2 the advantages that player 1 has against the computer in other modes.
void GiveBothTheSameChances()
{
    ControlsScript *first = KRN::GetControlsScript(1), *second = KRN::GetControlsScript(2);
    if (!first || !second) return;
    second->pins.lastChanceNum = first->pins.lastChanceNum;
    if (EnergySystem* energy = second->MyEnergySystem()) energy->m_isEven = true;
}

/// Starts the idle clip from its beginning, however long ago the fighter's intro ended, even if it ended in this step.
void StandIdle(ControlsScript* fighter)
{
    if (!fighter || !fighter->myMoveSetScript || !fighter->myMoveSetScript->animatorControl) return;
    fighter->PlayMyIdleMove();
    AnimatorControl& control = *fighter->myMoveSetScript->animatorControl;
    if (control.currentAnimationData && control.currentAnimationData->clip)
        control.CrossFade(control.currentAnimationData, 0.0f);
}

/// Writes statistics into the run's log. Charges, reversals, submissions and refused presses aren't counted, since the
/// fight's log has a line for each press.
void WriteNotes(DeterminismRunLog& log)
{
    log.WriteNote("lockstepStream", LocalMpLockstepStream::Describe());
    log.WriteNote("lockstepPacing", LocalMpLockstepStream::DescribePacing());
    log.WriteNote("lockstepRenderFps", LocalMpFightFrameRate::Describe());
    log.WriteNote("lockstepSyntheticEdges", std::to_string(LocalMpLockstepSynthetic::EdgesApplied()));
    for (int player : {1, 2})
        if (const LocalMpLockstepInputController* input = LocalMpLockstepWire::For(player))
            log.WriteNote("lockstepP" + std::to_string(player),
                          fmt::format("applied={} missing={}", input->FramesApplied, input->MissingFrames));
    log.WriteNote("lockstepQte", LocalMpLockstepQte::Describe());
    const LocalMpRollback::Counts& counts = LocalMpRollback::Counted();
    log.WriteNote(
        "rollback",
        fmt::format(
            "rollbacks={} frames={} maxDepth={} predicted={} mispredicted={} heldAtCap={} undoneEnds={} forced={} "
            "forcedChecks={} forcedMismatches={} ms={:.1f}/max{:.2f}",
            counts.Rollbacks, counts.FramesResimulated, counts.MaxDepth, counts.PredictedFrames, counts.Mispredictions,
            counts.HeldAtCap, counts.UndoneEnds, counts.ForcedRuns, counts.ForcedChecks, counts.ForcedMismatches,
            counts.ResimMsTotal, counts.ResimMsMax));
}

}

// Passes functions rather than values, so that the answers are current when asked for: Switch
// reads RollbackChosen at each call.
void LocalMpLockstep::InstallProviders()
{
    LocalMpLockstepCapability::Providers& game = LocalMpLockstepCapability::Game;
    game.Switch = [] { return LocalMpLockstepCapability::RollbackChosen; };
    game.MathFingerprint = MathFingerprint::Hex;
    game.InputDelay = LocalMpRollback::HostInputDelay;
    PlayerDeck::Retouch = LocalMpLockstepTestCards::Apply;
    LocalMpCountdownSync::Install();
    LocalMpLockstepQte::Register();
}

std::unique_ptr<DeterminismArmFile> LocalMpLockstep::CreateArm()
{
    const LocalMpProtocol::StartMatchPayload* start = LockstepStart();
    if (!start) return nullptr;
    auto arm = std::make_unique<DeterminismArmFile>();
    arm->mode = DeterminismArmFile::ModeLockstep;
    // The seed, the rollback flag and the motion table plan come from the start message, which
    // both devices share. The dump interval and rngSites come from files on this device, so they
    // may differ between the two.
    arm->seed = start->seed;
    arm->dumpEvery = DumpEvery();
    arm->rootMotionTable = start->rollback;
    arm->motionTablePlan = start->motionTablePlan;
    arm->rngSites = LockstepSwitches::IsOn(rngSitesFile);
    // The role in the name keeps the logs of the two devices apart when they are collected in one
    // place.
    arm->runId = std::string("lockstep-") + (LocalMpMatchContext::Session->IsHost() ? "host" : "joiner") + "-" +
                 DateTime::Now().ToText("yyyyMMdd-HHmmss");
    return arm;
}

// Begins the stream before anything else, so that a failure there leaves no connection or gate
// behind.
Result<void> LocalMpLockstep::InstallInputs()
{
    const LocalMpProtocol::StartMatchPayload* start = LockstepStart();
    if (!start) return Failure{"no lockstep StartMatch"};
    if (Result<void> begun = LocalMpLockstepStream::Begin(LocalMpMatchContext::Session, start->inputDelay); !begun)
        return begun;
    // This assignment drops whatever the list still held, so it must come before the push_backs
    // below.
    HeldConnections() = LocalMpJumbotronSync::Bind(*LocalMpMatchContext::Session);
    winners = {};
    // The host's result is the one that counts, so only the other device listens for it and
    // compares.
    if (!LocalMpMatchContext::Session->IsHost())
        HeldConnections().push_back(LocalMpMatchContext::Session->OnMatchCompleted.Connect([](const auto& end) {
            winners.told = end.p1Won ? 1 : 2;
            CompareWinners();
        }));
    HeldConnections().push_back(LocalMpLockstepStream::Desynced.Connect(HandleDesync));
    HeldConnections().push_back(LocalMpRollback::EndConfirmed.Connect(LogRoundEnd));
    // From here on, the fight asks this gate before it ends a round.
    KRN::RoundEndGate = EndRoundIfCertain;
    QuickTimeEvents::IsShownByOthers = true;
    // These counters live outside the match's objects, so an earlier match's numbers would
    // otherwise carry over.
    LocalMpLockstepQte::ResetForMatch();
    LocalMpLockstepSpecials::LeftCardFramesP1 = LocalMpLockstepSpecials::LeftCardFramesP2 = 0;
    LocalMpLockstepSynthetic::Prepare(start->seed, LocalMpLockstepStream::LocalPlayer());
    Result<void> wired = LocalMpLockstepWire::Install();
    // Catching up needs working controllers. Without them, the stream begun above is ended and the
    // failure is returned.
    wired ? LocalMpLockstepCatchUp::Create() : LocalMpLockstepStream::End();
    if (wired) LocalMpFightFrameRate::StartMatch();
    return wired;
}

// Does nothing if neither the stream nor the controllers are there, so it may also be called after
// fights without lockstep.
void LocalMpLockstep::EndInputs(DeterminismRunLog* log)
{
    if (!LocalMpLockstepStream::IsRunning() && !LocalMpLockstepWire::IsInstalled()) return;
    // The statistics are read from the stream and the controllers, so they must be written before
    // these are removed below.
    if (log) WriteNotes(*log);
    LocalMpFightFrameRate::PutBack();
    // Disconnects first, so that nothing raised while the rest is taken down reaches the handlers
    // above.
    HeldConnections().clear();
    KRN::RoundEndGate = nullptr;
    QuickTimeEvents::IsShownByOthers = false;
    LocalMpLockstepCatchUp::Remove();
    LocalMpLockstepWire::Uninstall();
    LocalMpLockstepStream::End();
    LocalMpMatchTuning::EndMatch();
}

// Resets the random numbers last: whatever the idle clips or the other steps may have drawn before
// then no longer shifts the sequence, and both devices start it from the same seed.
void LocalMpLockstep::CanonicalizeAtRoundStart()
{
    for (int player : {1, 2}) StandIdle(KRN::GetControlsScript(player));
    GiveBothTheSameChances();
    DeterminismMode::Rng->Reset(DeterminismMode::Seed);
}

// Mixes in the hash of the match tuning, so that different tuning is noticed just as different
// cards are. With the developers' file switched on, a difference is passed on as not enforced.
void LocalMpLockstep::NoteFightersAtRoundStart()
{
    GoOnAfterFailure("fighter fingerprint check", [] {
        const uint64_t fingerprint = Fnv1a::Step64(FighterFingerprintValue(), LocalMpMatchTuning::LiveHash());
        LocalMpLockstepStream::NoteFighterFingerprint(fingerprint, !LockstepSwitches::IsOn(noFighterCheckFile));
    });
}

// Leaves out the match tuning, so this text differs from the value that NoteFightersAtRoundStart
// hands to the stream.
std::string LocalMpLockstep::FighterFingerprint() { return fmt::format("{:016x}", FighterFingerprintValue()); }
