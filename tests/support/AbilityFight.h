// A real fight between two fighters whose numbers are round, and who only have the abilities that the test gives them:
// a tap takes 20 of 2000 health.
#pragma once

#include "fight/kinds/eCardTier.h"
#include "fight/kinds/eMoveType.h"
#include "roster/kinds/eAbilityTriggerType.h"
#include "roster/kinds/eCharacterAbility.h"
#include "support/RealFight.h"

class AbilityBase;
class AdvanceAbility;
struct AdvanceAbilityData;
class EnergySystem;
class HealthManager;
class PanelBase;

class AbilityFight : public RealFight
{
public:
    explicit AbilityFight(const Team& players = {"Titan"}, const Team& opponents = {"Falcon"});

    HealthManager& HealthOf(int player) const;
    EnergySystem& EnergyOf(int player) const;
    /// With the catalogue's values, always when its event happens.
    static AbilityBase& Give(ControlsScript& fighter, eCharacterAbility kind);
    AbilityBase& Give(int player, eCharacterAbility kind) const { return Give(Fighter(player), kind); }
    /// The first ability of a design, which must outlive the fight.
    static AdvanceAbility& GiveDesign(ControlsScript& fighter, const AdvanceAbilityData& design);
    /// It makes his hits half as strong again for five seconds, once he has blocked and then struck with a tap.
    static AdvanceAbility& GiveSequence(ControlsScript& fighter);
    void Fire(int player, eAbilityTriggerType trigger) const;
    /// What player 2 loses by a hit of such a card; or player 1 by his.
    float Strike(eMoveType type, bool isBlocking = false, eCardTier tier = eCardTier::BASIC, int victim = 2);
    /// One of the panels that lie over a fight, ready and shown.
    static PanelBase& Open(const std::string& name);
    void Wait(float seconds) { RunFrames(static_cast<int>(seconds * framesPerSecond)); }

private:
    Heap m_heap;
};
