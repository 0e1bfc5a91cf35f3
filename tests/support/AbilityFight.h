// A real fight between two fighters with round numbers, who have only the abilities that the test gives them. A tap (a
// light blow) takes 20 of 2000 health.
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
    /// Gives the fighter an ability with the catalogue's values. It begins each time that its event happens.
    static AbilityBase& Give(ControlsScript& fighter, eCharacterAbility kind);
    AbilityBase& Give(int player, eCharacterAbility kind) const { return Give(Fighter(player), kind); }
    /// Gives the fighter the first ability of this design. The design must exist until the fight is over.
    static AdvanceAbility& GiveDesign(ControlsScript& fighter, const AdvanceAbilityData& design);
    /// Gives an ability that begins after a block followed by a tap, and raises the fighter's damage by half for five
    /// seconds.
    static AdvanceAbility& GiveSequence(ControlsScript& fighter);
    void Fire(int player, eAbilityTriggerType trigger) const;
    /// The health that the victim loses if hit with a card of this type.
    float Strike(eMoveType type, bool isBlocking = false, eCardTier tier = eCardTier::BASIC, int victim = 2);
    /// Opens one of the panels that lie over a fight.
    static PanelBase& Open(const std::string& name);
    void Wait(float seconds) { RunFrames(static_cast<int>(seconds * framesPerSecond)); }

private:
    Heap m_heap;
};
