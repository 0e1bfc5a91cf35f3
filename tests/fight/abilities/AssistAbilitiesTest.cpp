// Help by partners from outside the ring.
#include "determinism/services/Det.h"
#include "engine/ui/Widgets.h"
#include "fight/abilities/assist/AADetails.h"
#include "fight/abilities/assist/AssistAbilityManager.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/flow/Decisions.h"
#include "fight/hands/Hands.h"
#include "fight/hud/PanelGameAssistObject.h"
#include "fight/hud/PanelGamePlayer.h"
#include "fight/hud/PanelGamePlayerTagObject.h"
#include "fight/input/PanelGameInput.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "roster/CharacterDetails.h"
#include "support/AbilityFight.h"
#include "support/UiPlayer.h"

#include <gtest/gtest.h>

#include <cmath>
#include <set>

namespace {

/// In the player's team, the first member's assist is a strike, and the second one's a shield. The second opponent's
/// assist is healing.
class Assists : public testing::Test
{
protected:
    // Members count from 0 here, while the fight numbers its two sides 1 and 2. A wrong member
    // throws, because at() checks the range.
    static AADetails& Of(bool isPlayer, size_t member)
    {
        const TagManager& teams = TagManager::Current();
        return *(isPlayer ? teams.m_playerTagTeam : teams.m_opponentTagTeam)->m_playerList.at(member)->m_assist;
    }

    AbilityFight fight{{"Titan", "Falcon"}, {"Granite", "Juniper"}};
};

}

TEST_F(Assists, FillTheirBarsByWhatBothSidesDo)
{
    // One event fills the bars of both teams, the other side's by half as much: 11 percent here,
    // 5.5 there.
    fight.Fire(1, eAbilityTriggerType::SIGNATURE_SUCCESS);
    EXPECT_FLOAT_EQ(Of(true, 0).AABarProgress, 0.11f);
    EXPECT_FLOAT_EQ(Of(false, 1).AABarProgress, 0.06f); // 5.5 percent, rounded to a whole number
    EXPECT_FALSE(AssistAbilityManager::ActivateAA(0, true));
    // Ten events are needed in all: nine make 0.99, which isn't full yet, and the tenth passes 1.
    for (int i = 0; i < 9; ++i) fight.Fire(1, eAbilityTriggerType::SIGNATURE_SUCCESS);
    EXPECT_TRUE(Of(true, 0).IsBarFull());
}

TEST_F(Assists, StrikeAllOpponentsOnce)
{
    // The second opponent, who isn't in the ring but must be hit as well.
    const auto& waiting = *TagManager::Current().m_opponentTagTeam->m_playerList.at(1)->HealthMgr();
    Of(true, 0).TagPlayerRef->m_charDetail->m_Damage = 500.0f;
    Of(true, 0).AddBarUnits(1.0f);
    ASSERT_TRUE(AssistAbilityManager::ActivateAA(0, true));
    // Activation empties the bar at once, so a second call in the same frame is refused.
    EXPECT_FALSE(AssistAbilityManager::ActivateAA(0, true)) << "it has to fill again";
    fight.RunFrames(10);
    EXPECT_FLOAT_EQ(fight.Health(2), 1700.0f);
    // Both opponents lose 300, which is 0.6 of the damage of 500 set above.
    EXPECT_FLOAT_EQ(waiting.m_FullHealth - waiting.m_CurrentHealth, 300.0f);
}

TEST_F(Assists, ShieldAgainstStrikesForAWhile)
{
    const auto hit = [&](eMoveType type) { return fight.Strike(type, false, eCardTier::BASIC, 1); };
    // Measured before the shield is up, to show later that it leaves this kind of move alone.
    const float special = hit(eMoveType::CHARGE);
    Of(true, 1).AddBarUnits(1.0f);
    constexpr int anyReadyPartner = -1; // the keys send this in place of a partner's number: any partner who is ready
    // The wish goes in as a decision, as it does from the keys, and takes effect only when frames
    // run.
    Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(Hands::Wish::Assist), anyReadyPartner);
    fight.RunFrames();
    EXPECT_NEAR(hit(eMoveType::TAP), 10.0f, 0.001f);
    EXPECT_NEAR(hit(eMoveType::CHARGE), special, 0.001f);
    // The shield halves a tap from 20 to 10. It still holds after 7.5 s and is gone after 8.5 s,
    // so its end lies between.
    fight.Wait(7.5f);
    EXPECT_NEAR(hit(eMoveType::TAP), 10.0f, 0.001f);
    fight.Wait(1.0f);
    EXPECT_NEAR(hit(eMoveType::TAP), 20.0f, 0.001f);
}

TEST_F(Assists, TheComputerHealsItsTeamByItself)
{
    fight.HealthOf(2).m_CurrentHealth = 1000.0f;
    Of(false, 1).AddBarUnits(1.0f);
    // Nothing here activates the assist; the computer has to notice the full bar within these 2 s.
    // It heals 200.
    fight.Wait(2.0f);
    EXPECT_NEAR(fight.Health(2), 1200.0f, 0.5f);
    EXPECT_EQ(Of(false, 1).AABarProgress, 0.0f);
}

TEST_F(Assists, AreNotUsedByTheComputerInAnEvenBeat)
{
    AADetails& healer = Of(false, 1);
    std::set<int> rests;
    for (int i = 0; i < 12; ++i) {
        healer.AddBarUnits(1.0f);
        while (healer.IsBarFull()) fight.RunFrames(1);
        // Has to be read right after the use, while the whole rest still lies ahead; rounding
        // gives whole seconds.
        rests.insert(static_cast<int>(std::lround(healer.nextCheck - Det::Clock().Time())));
        // Longer than the longest rest of 5 s, so the next round begins with the computer ready to
        // check again.
        fight.Wait(6.0f);
    }
    EXPECT_GT(rests.size(), 1u);
    // The set is sorted, so its first item is the shortest rest and its last the longest.
    EXPECT_GE(*rests.begin(), 2);
    EXPECT_LE(*rests.rbegin(), 5);
}

TEST_F(Assists, EndWithABeatenPartner)
{
    TagPlayer& partner = *Of(true, 1).TagPlayerRef;
    partner.HealthMgr()->m_CurrentHealth = 0.0f;
    // Filled so that a bar that was never charged can't be the reason for the refusal below.
    Of(true, 1).AddBarUnits(1.0f);
    // Health at zero isn't a defeat by itself; the flag is set while frames run.
    fight.RunFrames(2);
    EXPECT_TRUE(partner.IsDefeated);
    EXPECT_FALSE(AssistAbilityManager::ActivateAA(1, true));
}

TEST_F(Assists, ArePlayedOnTheScreen)
{
    AbilityFight::Open("PanelGameInput");
    const auto& panel = dynamic_cast<PanelGamePlayer&>(AbilityFight::Open("PanelGamePlayer"));
    const auto slots = panel.gridTagPlayer->Object().GetAllInChildren<PanelGameAssistObject>(true);
    Of(true, 0).AddBarUnits(0.4f);
    Of(true, 1).AddBarUnits(0.4f);
    fight.RunFrames(30);
    EXPECT_FLOAT_EQ(slots[0]->AAProgBar->Value(), 0.4f);
    EXPECT_FALSE(slots[0]->buttonAssist->IsActive());
    // Only the first member's bar is filled up, so the button that appears also shows that slot 0
    // belongs to that member.
    Of(true, 0).AddBarUnits(1.0f);
    fight.RunFrames(30);
    UiPlayer::Picture("AssistReady");
    // Without the button, the click and all that follows would mean nothing, so the test stops
    // here.
    ASSERT_TRUE(slots[0]->buttonAssist->IsActive());
    UiPlayer::Click(*slots[0], "buttonAssist");
    fight.RunFrames(20);
    UiPlayer::Picture("AssistStrikes");
    EXPECT_LT(fight.Health(2), 2000.0f);
    // The strike has used up the bar, so the button goes away again.
    EXPECT_FALSE(slots[0]->buttonAssist->IsActive());
}
