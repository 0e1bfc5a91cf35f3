#include "support/RealFight.h"

#include "engine/scene/SceneObject.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/input/InputController.h"
#include "fight/input/KRNController.h"

RealFight::RealFight(const std::string& player, const std::string& opponent, const std::string& partner)
    : BareFight(player, opponent, partner)
{
    for (int side : {1, 2}) {
        auto* person = dynamic_cast<InputController*>(KRN::GetController(side)->GetHumanController());
        person->getButton = [this, side](const std::string& input) { return m_held[side - 1].contains(input); };
    }
}

void RealFight::ComeTogether()
{
    constexpr float reach = 1.25f;
    const auto distance = [&] { return Fighter(2).Object().Position().x - Fighter(1).Object().Position().x; };
    for (int dashes = 0; dashes < 6 && distance() > reach; ++dashes) {
        Press(1, eButton::DASH_FORWARD);
        RunFrames(40);
    }
}

void RealFight::GiveEnergy(int player) { Fighter(player).MyEnergySystem()->fillEnergy(); }

void RealFight::Press(int player, eButton button) { Decisions::Press(player, button); }

float RealFight::Health(int player) const { return Fighter(player).m_healthManager->m_CurrentHealth; }
