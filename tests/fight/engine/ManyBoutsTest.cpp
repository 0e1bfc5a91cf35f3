// Many whole matches: none may get stuck or end in a wrong way.
#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "game/GameManager.h"
#include "support/RealFight.h"

#include <gtest/gtest.h>

#include <random>

namespace {

using Meter = QuickTimeEvents::EventResult;

// Both methods draw from one generator, so a seed repeats a match only while the draws keep their
// number and order. A draw added to either method shifts all later ones.
class Restless
{
public:
    explicit Restless(unsigned seed) : m_random(seed) {}

    void Press(RealFight& fight)
    {
        constexpr eButton buttons[] = {
            eButton::TAP,    eButton::RIGHT_SWIPE,     eButton::DASH_FORWARD,    eButton::DASH_BACK,
            eButton::MOVE_1, eButton::MOVE_2,          eButton::MOVE_3,          eButton::TAUNT,
            eButton::CHARGE, eButton::RIGHT_SWIPE_FAR, eButton::DASH_FORWARD_FAR};
        for (int player : {1, 2}) {
            // The button is drawn only when the first draw succeeds, that is, when the number is a
            // multiple of 20.
            if (OnceIn(20)) fight.Press(player, buttons[m_random() % std::size(buttons)]);
            // keeps the button for blocks pressed
            if (OnceIn(100)) fight.Hold(player, "P" + std::to_string(player) + "Button5");
            // Letting go is drawn whether or not anything is held. With one chance in 30 for each
            // call, a hold lasts about 30 calls on average.
            if (OnceIn(30)) fight.LetGo(player);
        }
    }
    Meter AnswerPin() { return OnceIn(2) ? Meter::CRITICAL : Meter::FAIL; }

private:
    bool OnceIn(unsigned times) { return m_random() % times == 0; }
    std::mt19937 m_random;
};

}

TEST(ManyBouts, ComeToAnEndWhateverBothPress)
{
    for (unsigned seed = 0; seed < 20; ++seed) {
        // This seeds the game's own generator, while Restless has another with the same seed. Both
        // must be set for a failing seed to be repeated.
        Random::Start(seed); // a fixed seed, since one match in a thousand ends in a draw
        RealFight fight("Oak", "Comet");
        Restless players(seed);
        // The result is given while the event is still being announced, so no pin waits for a
        // player. The named Connection is declared after `players`, which its lambda refers to,
        // and so is destroyed before it.
        const Connection pins = QuickTimeEvents::OnQTEDisplayEvent.Connect([&](QTEInfo::EventType type, float, auto&&) {
            QuickTimeEvents::OnQTEResult(type, players.AnswerPin(), 3);
        });
        bool isOver = false;
        const Connection end = KRN::OnRoundEnds.Connect([&](auto&&...) { isOver = true; });
        ASSERT_TRUE(fight.RunToBell());
        EXPECT_TRUE(fight.RunUntil(
            [&] {
                // The condition of RunUntil also does the pressing, so the buttons keep coming for
                // as long as the match is waited for.
                players.Press(fight);
                return isOver;
            },
            220.0f))
            << seed << ": " << fight.Health(1) << " to " << fight.Health(2);
        for (int player : {1, 2}) EXPECT_LT(std::abs(fight.Fighter(player).Object().Position().x), 6.0f);
    }
}

/// The computer fights for a player who must win with a certain special. Both sides have energy for every special, and
/// may reverse them.
TEST(ManyBouts, OfThePlayersComputerEndWithTheSpecialThatIsAskedFor)
{
    for (const eButton asked : specialButtons)
        for (unsigned seed = 0; seed < 4; ++seed) {
            Random::Start(seed);
            RealFight fight("Polar", "Oak");
            ASSERT_TRUE(fight.RunToBell());
            // `node` and the game manager share one object, so the rule written on the next line
            // is also in the manager's node.
            const auto node = GameManager::m_instance->m_episodeNode = std::make_shared<EpisodeNode>();
            node->m_exitEligibility.winMoveType2 = {fight.Fighter(1).GetMyMoveMap()->GetCard(asked)->m_myButton};
            const Connection pins =
                QuickTimeEvents::OnQTEDisplayEvent.Connect([](QTEInfo::EventType type, float, auto&&) {
                    // the player wins each pin, and is never pinned
                    QuickTimeEvents::OnQTEResult(type, Meter::CRITICAL, 3);
                });
            bool isOver = false;
            const Connection end = KRN::OnRoundEnds.Connect([&](auto&&...) { isOver = true; });
            for (const int player : {1, 2}) KRN::SetCPU(player, true);
            EXPECT_TRUE(fight.RunUntil(
                [&] {
                    // Energy is refilled at every check, and player 1's health is put back to
                    // 1000, so that the bout can go on until the special wins it.
                    for (const int player : {1, 2}) fight.GiveEnergy(player);
                    fight.Fighter(1).m_healthManager->m_CurrentHealth = 1000.0f;
                    return isOver;
                },
                220.0f));
            EXPECT_TRUE(LevelManager::CheckIfHasDoneMove(*node)) << EnumText(asked) << ", " << seed;
        }
}
