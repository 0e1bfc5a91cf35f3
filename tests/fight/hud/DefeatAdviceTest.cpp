#include "fight/hud/results/DefeatAdvice.h"
#include "engine/data/Texts.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/GameplayQVA.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/controller/Counts.h"
#include "fight/flow/Reversals.h"
#include "support/RealFight.h"

#include <gmock/gmock.h>

/// The player loses by a pin. The advice depends on whether the player had the energy to reverse the opponent's
/// special, and did so.
TEST(DefeatAdvice, FollowsFromWhatHappenedInTheFight)
{
    struct Case
    {
        bool hasEnergy, answers, couldKickOut;
        const char* advice;
    };
    for (const Case& each : {Case{false, false, true, "k_ADVICE_ENERGY"},
                             {true, false, true, "k_ADVICE_REVERSE"},
                             {true, true, true, nullptr},
                             {false, false, false, "k_ADVICE_ENERGY"}}) {
        RealFight fight;
        ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
        ControlsScript &player = fight.Fighter(1), &opponent = fight.Fighter(2);
        for (const int side : {1, 2}) fight.Fighter(side).m_healthManager->m_CurrentHealth = 1e6f;
        player.m_GameplayQVA->EnergyBar = {0, 0, 1};
        player.m_GameplayQVA->SPCardsQVA[eCardTier::SP_SHARED] = 1;
        fight.ComeTogether();
        fight.GiveEnergy(2);
        if (each.hasEnergy) fight.GiveEnergy(1);
        fight.Press(2, eButton::MOVE_3);
        ASSERT_TRUE(fight.RunUntil([&] { return opponent.currentMove != nullptr; }));
        ASSERT_TRUE(fight.RunUntil(
            [&] {
                const std::vector<eButton> offered = Reversals::Offered(player);
                if (each.answers && !offered.empty()) fight.Press(1, offered.back());
                return !opponent.currentMove && !player.currentMove;
            },
            20.0f));
        opponent.special.m_qteType = eQTEType::PIN_DOWN;
        player.m_GameplayQVA->couldKickOut = each.couldKickOut;
        const std::string end = Texts::Get(each.couldKickOut ? "k_RESULT_DEFEAT_PIN" : "k_RESULT_DEFEAT_WEAK");
        EXPECT_EQ(DefeatAdvice::Text(), each.advice ? end + " " + Texts::Get(each.advice) : end);
    }
}

/// The player's specials all came to nothing. The advice says why, and not that the player should use specials.
TEST(DefeatAdvice, CountsSpecialsThatCameToNothing)
{
    using enum SpecialEvents::Failure;
    RealFight fight;
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    ControlsScript &player = fight.Fighter(1), &opponent = fight.Fighter(2);
    opponent.special.m_qteType = eQTEType::PIN_DOWN;
    player.m_GameplayQVA->EnergyBar = {0, 1, 2};
    const auto advises = [](const char* advice) { return testing::EndsWith(" " + Texts::Get(advice)); };
    EXPECT_THAT(DefeatAdvice::Text(), advises("k_ADVICE_SPECIAL"));
    player.SetFlowToReverse(); // as when the opponent reverses the player's special
    EXPECT_THAT(DefeatAdvice::Text(), advises("k_ADVICE_REVERSED"));
    for (int i = 0; i < 2; ++i) Counts::FailSpecial(player, Blocked);
    EXPECT_THAT(DefeatAdvice::Text(), advises("k_ADVICE_BLOCKED"));
    for (int i = 0; i < 3; ++i) Counts::FailSpecial(opponent, Missed);
    EXPECT_THAT(DefeatAdvice::Text(), advises("k_ADVICE_BLOCKED")) << "the opponent's own mishaps aren't the player's";
}
