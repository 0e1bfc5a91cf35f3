// Buttons on the fight's screen that belong to none of its panels.
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/tweens/Tweens.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/hud/buttons/ButtonHUD.h"
#include "fight/hud/buttons/EnergyButtomMap.h"
#include "support/RealFight.h"

#include <gtest/gtest.h>

TEST(ButtonHUD, PulsesWhenItsFlagTurnsOnInARound)
{
    SceneObject& object = SceneObject::Create("Button");
    auto& button = object.Add<ButtonHUD>();
    auto& pulse = object.Add<TweenScale>();
    pulse.SetEnabled(false);
    button.ctaAnimation = pulse;
    Loop::Frame(0.1f);
    const auto pulses = [&](bool flag) {
        button.ctaFlag = flag;
        Loop::Frame(0.01f);
        return pulse.IsEnabled();
    };
    EXPECT_TRUE(pulses(true));
    KRN::OnRoundEnds(nullptr, nullptr);
    EXPECT_FALSE(pulses(false));
    EXPECT_FALSE(pulses(true)) << "between rounds";
    KRN::OnRoundBegins(1);
    EXPECT_FALSE(pulses(true)) << "it has been on";
    EXPECT_FALSE(pulses(false));
    EXPECT_TRUE(pulses(true));
}

TEST(EnergyButtomMap, ShowsTheOpponentsSpecialAndItsPrice)
{
    RealFight fight;
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    SceneObject& object = SceneObject::Create("MOVE_1");
    auto& special = object.Add<EnergyButtomMap>();
    special.m_button = SceneObject::Create("Plate", &object).Add<Button>();
    special.m_nameText = SceneObject::Create("Name", &object).Add<Label>();
    special.m_energyText = SceneObject::Create("Price", &object).Add<Label>();
    special.RefreshSpecialDisplay_AI();
    EXPECT_TRUE(object.IsActive());
    EXPECT_FALSE(special.m_nameText->Text().empty());
    const float price = std::stof(special.m_energyText->Text());
    float& energy = fight.Fighter(1).MyEnergySystem()->m_energy;
    energy = price;
    EXPECT_FALSE(special.HasEnoughEnergy());
    energy = price + 0.1f;
    EXPECT_TRUE(special.HasEnoughEnergy());
    special.SetButtonInteraction(true);
    EXPECT_FALSE(special.m_button->IsEnabled()) << "it is the opponent's";
    special.SetButtonValue(nullptr, false);
    EXPECT_FALSE(object.IsActive());
}
