// A match between two players, each in a game of his own: from the menu into the ring, to the results and back.
#include "engine/data/Files.h"
#include "engine/scene/Time.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/flow/LevelManager.h"
#include "game/StartedGame.h"
#include "game/arena/LinkedMatch.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/lockstep/LocalMpLockstepStream.h"
#include "localmp/lockstep/LocalMpLockstepSynthetic.h"
#include "localmp/lockstep/LocalMpRollback.h"
#include "localmp/session/LocalMpSessionService.h"
#include "support/SecondPlayer.h"
#include "support/TemporaryFolder.h"

namespace {

using Outcome = LocalMpMatchContext::FightOutcome;

/// Both games go at about the same pace, a little faster than for their players.
template <class Holds> bool PassUntil(Holds holds, double seconds)
{
    const double end = Time::RealSinceStart() + seconds;
    while (!holds() && Time::RealSinceStart() < end) {
        UiPlayer::RunFrames();
        std::this_thread::sleep_for(std::chrono::milliseconds(3));
    }
    return holds();
}

class LinkedPlayers : public GameTest
{};

}

TEST_F(LinkedPlayers, FightFromTheMenuToTheResults)
{
    const char* message = SecondPlayer::Message(); // where the host waits, and a file for how it went
    const bool isHost = !message;
    const std::vector<std::string> told = isHost ? std::vector<std::string>() : Text::Split(message, " ");
    StartGame();
    LocalMpLockstepSynthetic::IsWanted = true;
    LocalMpSessionService& session = LinkedMatch::Begin();
    LinkedMatch::Plan plan{.isHost = isHost, .hostAddress = "127.0.0.1"};
    if (!isHost) plan.hostPort = static_cast<uint16_t>(*Text::ToInt(told.at(0)));
    std::optional<SecondPlayer> other;
    TemporaryFolder folder;
    const std::string file = isHost ? folder / "match" : told.at(1);
    const bool isInMatch = PassUntil(
        [&] {
            LinkedMatch::Approach(session, plan);
            if (isHost && !other && session.State() == LocalMpSessionState::Hosting)
                other.emplace(std::to_string(session.Info().HostConnectPort) + " " + file);
            return session.State() == LocalMpSessionState::InMatch;
        },
        60.0);
    ASSERT_TRUE(isInMatch) << session.Info().StatusMessage;
    ASSERT_TRUE(PassUntil([] { return LocalMpMatchContext::FightIsLive; }, 100.0)) << session.Info().StatusMessage;
    const std::string side = isHost ? "host" : "joiner";
    for (int picture = 0; picture < 4; ++picture) {
        const int frame = 300 + 200 * picture;
        PassUntil([&] { return LocalMpLockstepStream::Frame() >= frame; }, 60.0);
        UiPlayer::Picture(side + std::to_string(frame));
    }
    ASSERT_TRUE(PassUntil([] { return LocalMpMatchContext::LastFightOutcome != Outcome::NoWinner; }, 120.0))
        << session.Info().StatusMessage << " " << LocalMpLockstepStream::Describe();
    EXPECT_TRUE(PassUntil([] { return UIManager::GetStateGame() == UIManager::GameState::RESULTS; }, 30.0));
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture(side + "-results");

    const bool hasWon = LocalMpMatchContext::LastFightOutcome == Outcome::Won;
    const std::string match = Text::Format("{0:x16}", LocalMpRollback::MatchHash());
    if (!isHost) {
        ASSERT_TRUE(Files::Write(file, match + (hasWon ? " won" : " lost")));
        PassUntil([] { return false; }, 1.0);
        return;
    }
    ASSERT_TRUE(PassUntil([&] { return other->HasEnded(); }, 60.0));
    EXPECT_TRUE(other->HasPassed());
    EXPECT_EQ(*Files::Read(file), match + (hasWon ? " lost" : " won"));
}
