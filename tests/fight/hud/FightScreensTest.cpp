#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/FightTypes.h"
#include "fight/engine/KRN.h"
#include "fight/hud/PanelGamePlayer.h"
#include "fight/hud/PanelGamePlayerObject.h"
#include "fight/hud/PanelGameQTESwing.h"
#include "fight/moves/MoveInfo.h"
#include "support/RealFight.h"
#include "support/UiPlayer.h"

#include <gtest/gtest.h>

template <class Panel> static Panel& Open(const char* name)
{
    RegisterFightTypes();
    Panel& panel = *Templates::Make<Panel>(std::string("03_UI_Assets/Prefabs/Game/") + name, UiRoot::Get().Object());
    panel.Initialize(true);
    return panel;
}

TEST(FightScreens, WhatWasLostStaysToBeSeenForAMoment)
{
    auto& panel = Open<PanelGamePlayer>("PanelGamePlayer");
    panel.Enable(true);
    const PanelGamePlayerObject& side = *panel.playerObj;
    PanelGamePlayer::OnHealthInitEvent(true, "Titan", 1.0f);
    EXPECT_EQ(side.labelName->Text(), "TITAN");
    panel.playerObj->DamagePlayer(0.6f);
    UiPlayer::RunSeconds(0.25f);
    UiPlayer::Picture("HealthLost");
    EXPECT_FLOAT_EQ(side.barHealth->Value(), 0.6f);
    EXPECT_FLOAT_EQ(side.barHealthDamage->Value(), 1.0f);
    UiPlayer::RunSeconds(0.85f);
    EXPECT_FLOAT_EQ(side.barHealthDamage->Value(), 0.6f);

    panel.playerObj->DamagePlayer(0.25f);
    EXPECT_TRUE(side.labelDanger->Object().IsActive()) << "he can be pinned";
}

namespace {

/// Player 1 pins a tired opponent, and decides it on the screen.
class PinOnScreen : public testing::Test
{
protected:
    void SetUp() override
    {
        Open<PanelGameQTE>("PanelGameQTE");
        meter = UiRoot::Get().Object().GetInChildren<PanelGameQTESwing>(true);
        ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
        fight.ComeTogether();
        fight.GiveEnergy(1);
        fight.Fighter(2).m_healthManager->m_CurrentHealth = 400.0f;
        fight.Press(1, eButton::MOVE_3);
        ASSERT_TRUE(fight.RunUntil([&] { return meter->GetMeterActive(); }));
    }
    /// As soon as the mark would stand there.
    void TapWhen(PanelGameQTE::EventResult result)
    {
        const auto isThere = [&] { return meter->GetMeterActive() && meter->GetMeterResult() == result; };
        ASSERT_TRUE(fight.RunUntil(isThere));
        PanelGameQTE::OnControllerPinPress(1);
        ASSERT_TRUE(meter->GetMeterSet());
        ASSERT_TRUE(fight.RunUntil([&] { return !meter->GetMeterActive(); }));
    }

    RealFight fight;
    Ref<PanelGameQTESwing> meter;
};

}

TEST_F(PinOnScreen, ThreeGoodTapsWin)
{
    bool isOver = false;
    const Connection end = KRN::OnRoundEnds.Connect([&](auto&&...) { isOver = true; });
    for (int count = 0; count < 3; ++count) TapWhen(PanelGameQTE::EventResult::CRITICAL);
    EXPECT_TRUE(fight.RunUntil([&] { return isOver; }));
}

TEST_F(PinOnScreen, AMissLetsHimOut)
{
    TapWhen(PanelGameQTE::EventResult::FAIL);
    EXPECT_TRUE(fight.RunUntil([&] { return !fight.Fighter(1).currentMove && !fight.Fighter(2).currentMove; }));
    EXPECT_GT(fight.Health(2), 0.0f);
    const auto strikes = [&] {
        fight.Press(1, eButton::TAP);
        return fight.Fighter(1).currentMove != nullptr;
    };
    EXPECT_TRUE(fight.RunUntil(strikes)) << "the fight goes on";
}
