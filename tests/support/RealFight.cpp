#include "support/RealFight.h"

#include "core/balancing/GameVariables.h"
#include "engine/scene/SceneObject.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/hands/InputController.h"
#include "fight/hands/KRNController.h"
#include "roster/CharacterDetails.h"

RealFight::RealFight(const Team& players, const Team& opponents) : BareFight(players, opponents)
{
    for (int side : {1, 2}) {
        auto* person = dynamic_cast<InputController*>(KRN::GetController(side)->GetHumanController());
        person->getButton = [this, side](const std::string& input) { return m_held[side - 1].contains(input); };
    }
}

bool RealFight::RunToBell()
{
    if (!BareFight::RunToBell()) return false;
    for (int player : {1, 2}) {
        ControlsScript& fighter = Fighter(player);
        CharacterDetails& character = *fighter.m_CharacterDetailsRef;
        character.m_MyCharAbilities.clear();
        character.m_MyCharAdvAbilities.clear();
        character.m_DamageClassBonus = 125.0f;
        character.m_CritPercentClassBonus = character.m_CritDamageClassBonus = character.m_CharRatingClassBonus =
            character.m_HealthRegenClassBonus = 0.0f;
        HealthManager& health = *fighter.m_healthManager;
        health.m_FullHealth = health.m_CurrentHealth = 1000.0f;
        health.m_charBlockPercent = GameVariables::Instance().GameplayVariables.blockPreventMin;
        fighter.MyEnergySystem()->SetCharEnergyVariables(0.0f);
    }
    return true;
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

void RealFight::Press(int player, eButton button) { Decisions::AddPress(player, button); }

float RealFight::Health(int player) const { return Fighter(player).m_healthManager->m_CurrentHealth; }
