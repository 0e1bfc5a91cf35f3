/*
 * Brings two devices together and plays one match between them without menus. Play prepares the
 * random draw and the session, then repeats TakeNextStep and a frame until the session announces
 * the start. Fight then builds the fight from the start message, alternates frames with bursts of
 * fixed steps, and fills the report. Frames keeps the game loop running in all these phases, also
 * while no step of the fight is possible.
 */
#include "game/arena/LinkedMatch.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/Random.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "game/arena/BareFight.h"
#include "game/arena/Pairing.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/lockstep/LocalMpLockstepStream.h"
#include "localmp/lockstep/LocalMpLockstepSynthetic.h"
#include "localmp/lockstep/LocalMpRollback.h"
#include "localmp/match/LocalMpDualFightCoordinator.h"
#include "localmp/match/LocalMpSharedTables.h"
#include "localmp/session/LocalMpSessionRuntime.h"
#include "localmp/session/LocalMpSessionService.h"
#include "localmp/transports/LocalTransportFactory.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

#include <chrono>
#include <fmt/format.h>
#include <thread>

namespace {

constexpr eRarity drawnRarity = eRarity::STAR_3;
constexpr double longestSilence = 120.0; // the match is given up after so many seconds of real time without a step
// seconds for which the link stays open, so that the other device receives the last messages
constexpr double partingSeconds = 0.5;

const CharMasterCollection& Roster() { return Warehouse::Current().m_CharMasterCollection; }

// The host gets the first wrestler of the first team, the other device the first of the second
// team. A name that the roster does not know becomes -1.
LocalMpProtocol::FighterSpec SpecOfDrawn(const Pairing::Teams& teams, bool isHost)
{
    LocalMpProtocol::FighterSpec spec;
    const CharacterDetails* wrestler = Roster().GetCharacterDetailsNameString(teams[isHost ? 0 : 1].front());
    spec.character = wrestler ? static_cast<int>(wrestler->m_eNames) : -1;
    spec.rarity = static_cast<int>(drawnRarity);
    return spec;
}

std::string NameOf(int character)
{
    for (const CharacterDetails* wrestler : Roster().GetCharactersByRarity(drawnRarity, false))
        if (static_cast<int>(wrestler->m_eNames) == character) return wrestler->m_name;
    return {};
}

/// Runs frames in real time, and reports each change of the session's status.
class Frames
{
public:
    // Both arguments are kept as references, so they must outlive this object.
    Frames(const LocalMpSessionService& session, const std::function<void(const std::string&)>& tell)
        : m_session(session), m_tell(tell)
    {}
    void Run()
    {
        const double now = Time::RealSinceStart();
        // The exchange stores the new time and returns the old one, so the frame gets exactly the
        // real time since the previous call, or since construction for the first.
        Loop::Frame(static_cast<float>(now - std::exchange(m_last, now)));
        const std::string& status = m_session.Info().StatusMessage;
        if (std::exchange(m_told, status) != status) m_tell(status);
    }

private:
    const LocalMpSessionService& m_session;
    const std::function<void(const std::string&)>& m_tell;
    std::string m_told;
    double m_last = Time::RealSinceStart();
};

/// Runs as many steps as possible without new inputs from the other device. False if no step was possible.
bool RunSteps(const BareFight& fight, const std::function<bool()>& isOver)
{
    constexpr int mostInAFrame = 16;
    const int before = DeterminismMode::FixedFrame;
    Time::StepScope scope;
    // The limit brings control back to the loop in Fight after 16 steps at most, so that frames
    // and the check for quitting get their turn even when many inputs are waiting.
    for (int i = 0; i < mostInAFrame && !isOver(); ++i) {
        const int frame = DeterminismMode::FixedFrame;
        fight.Hub().DeterminismRunFixedStep();
        // A step that could not run leaves the frame counter as it was; trying again at once would
        // change nothing before the next frame.
        if (DeterminismMode::FixedFrame == frame) break;
    }
    return DeterminismMode::FixedFrame != before;
}

void SleepBriefly() { std::this_thread::sleep_for(std::chrono::microseconds(100)); }

LinkedMatch::Report Fight(LocalMpSessionService& session, Frames& frames)
{
    // Needs a start message, because the result is dereferenced unchecked. Play therefore calls
    // Fight after OnStartMatch has fired.
    const LocalMpProtocol::StartMatchPayload start = *session.LastStartMatch();
    LocalMpSharedTables::BeginMatch();
    BareFight fight(BareFight::Team{NameOf(start.p1Character)}, BareFight::Team{NameOf(start.p2Character)},
                    LocalMpSharedTables::Roster());
    LinkedMatch::Report report;
    if (!fight.IsReady()) return report;
    session.ReportLocalFightLoaded();

    const Connection end = KRN::OnRoundEnds.Connect([&](KRN::Player winner, KRN::Player) {
        report.winner = winner->characterName;
        // Player 1 is the host's wrestler on both devices, since both build the fight from the
        // same order in the start message. The host reports the end; the other device just notes
        // what its own simulation found.
        const bool hasHostWon = winner == KRN::GetPlayer1();
        session.IsHost() ? session.ReportMatchEnd(hasHostWon, "ko") : session.NoteLockstepSimEnd(hasHostWon, "ko");
    });
    const auto isOver = [&] { return !report.winner.empty(); };
    double lastStepAt = Time::RealSinceStart();
    // Besides a winner, three things end the loop: the deterministic run stops, the game quits, or
    // 120 seconds pass without a step. A successful step sets that clock back.
    while (!isOver() && DeterminismMode::IsActive && !Loop::IsQuitting() &&
           Time::RealSinceStart() - lastStepAt < longestSilence) {
        frames.Run();
        if (RunSteps(fight, isOver))
            lastStepAt = Time::RealSinceStart();
        else
            SleepBriefly();
    }
    // After a regular end the step count comes from the rollback's end frame; a match that was
    // broken off has none, so the stream's current frame stands in.
    report.steps = isOver() ? LocalMpRollback::EndFrame() : LocalMpLockstepStream::Frame();
    report.hash = LocalMpRollback::MatchHash();
    report.rollbacks = LocalMpRollback::Counted().Rollbacks;
    report.depth = LocalMpRollback::Counted().MaxDepth;
    report.held = LocalMpLockstepStream::Counted().HeldSteps;

    for (const double over = Time::RealSinceStart(); Time::RealSinceStart() - over < partingSeconds;) {
        frames.Run();
        SleepBriefly();
    }
    // Asked after the parting time, so that messages arriving in those last frames still count,
    // and before the run and the match tables are closed.
    report.isGood = isOver() && session.MatchCompleted();
    DeterminismMode::EndRun("played");
    LocalMpSharedTables::EndMatch();
    return report;
}

/// Does the next thing that must happen before the match can begin.
Result<void> TakeNextStep(LocalMpSessionService& session, const LinkedMatch::Plan& plan)
{
    // Play calls this again before each frame, so each case does one small thing and returns;
    // progress shows as a new state in a later call.
    switch (session.State()) {
    case LocalMpSessionState::Idle:
        if (plan.isHost) return session.Host();
        if (plan.hostAddress.empty()) return session.BeginDiscover();
        return session.JoinAddress(plan.hostAddress, plan.hostPort);
    case LocalMpSessionState::Discovering:
        // Having found no host yet is a success too, otherwise Play would give up during the
        // search.
        return session.FindDiscoveredLocalHost() ? session.TryJoinDiscoveredLocalhost() : Result<void>{};
    case LocalMpSessionState::Connected:
        session.SetCharacterLocked();
        session.SetReady(true);
        break;
    default:
        break;
    }
    return {};
}

}

LinkedMatch::Report LinkedMatch::Play(const Plan& plan, const std::function<void(const std::string&)>& tell)
{
    LocalMpLockstepSynthetic::IsWanted = true;
    // This match has no menus, so the coordinator that leads from the menus to the fight and back is switched off.
    if (auto* coordinator = Scenes::FindComponent<LocalMpDualFightCoordinator>()) coordinator->SetEnabled(false);
    // Must come before the draw below, which uses the random numbers: the same seed then gives the
    // same pair.
    Random::Start(static_cast<uint64_t>(plan.seed));
    // The draw happens once, while the lambda is made, so that calls for either side answer from
    // the same two teams.
    LocalMpSessionService::ResolveLocalFighter = [teams = Pairing::Draw()](bool isHost) {
        return SpecOfDrawn(teams, isHost);
    };
    LocalTransportFactory::Preferred = LocalTransportKind::Wifi;
    LocalMpSessionService& session = LocalMpSessionRuntime::EnsureCreated();
    LocalMpMatchContext::Session = &session;
    bool isStarted = false;
    const Connection start = session.OnStartMatch.Connect([&](auto&&) { isStarted = true; });
    Frames frames(session, tell);
    while (!isStarted && !Loop::IsQuitting()) {
        // The comma passes the error to the listener first and then returns an empty report, whose
        // isGood is false.
        if (const Result<void> step = TakeNextStep(session, plan); !step) return tell(step.Error()), Report{};
        frames.Run();
        SleepBriefly();
    }
    if (!isStarted) return {};
    session.NotifyMatchStarted();
    return Fight(session, frames);
}

std::string LinkedMatch::Report::Line() const
{
    // The hash is padded to 16 hexadecimal digits, so 255 appears as 00000000000000ff and lines
    // from two devices compare easily.
    return fmt::format("winner={} steps={} hash={:016x} rollbacks={} depth={} held={}",
                       winner.empty() ? "nobody" : winner, steps, hash, rollbacks, depth, held);
}
