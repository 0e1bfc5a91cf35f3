// Two who press whatever they like: no match may get stuck.
#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/moves/MoveInfo.h"
#include "support/RealFight.h"

#include <gtest/gtest.h>

#include <random>

namespace {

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
            if (OnceIn(20)) fight.Press(player, buttons[m_random() % std::size(buttons)]);
            if (OnceIn(100)) fight.Hold(player, "P" + std::to_string(player) + "Button5"); // blocks
            if (OnceIn(30)) fight.LetGo(player);
        }
    }
    QuickTimeEvents::EventResult AnswerPin()
    {
        return OnceIn(2) ? QuickTimeEvents::EventResult::CRITICAL : QuickTimeEvents::EventResult::FAIL;
    }

private:
    bool OnceIn(unsigned times) { return m_random() % times == 0; }
    std::mt19937 m_random;
};

}

TEST(ManyBouts, ComeToAnEndWhateverBothPress)
{
    for (unsigned seed = 0; seed < 20; ++seed) {
        Random::Start(seed); // or one match in a thousand might end in a draw
        RealFight fight("Oak", "Comet");
        Restless players(seed);
        const Connection pins = QuickTimeEvents::OnQTEDisplayEvent.Connect([&](QTEInfo::EventType type, float, auto&&) {
            QuickTimeEvents::OnQTEResult(type, players.AnswerPin(), 3);
        });
        bool isOver = false;
        const Connection end = KRN::OnRoundEnds.Connect([&](auto&&...) { isOver = true; });
        ASSERT_TRUE(fight.RunToBell());
        EXPECT_TRUE(fight.RunUntil(
            [&] {
                players.Press(fight);
                return isOver;
            },
            220.0f))
            << seed << ": " << fight.Health(1) << " to " << fight.Health(2);
        for (int player : {1, 2}) EXPECT_LT(std::abs(fight.Fighter(player).Object().Position().x), 6.0f);
    }
}
