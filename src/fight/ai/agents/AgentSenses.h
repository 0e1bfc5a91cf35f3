// What a learned agent knows of a fight: where both fighters stand, what they do, and what has just happened between
// them.
#pragma once

#include "engine/base/Event.h"
#include "fight/kinds/eAiCustEnum.h"

#include <vector>

class ControlsScript;
class TindraRandomAI;

/// Outcomes of blows and charges, named as in the notices above the fighters.
enum class eGameplayAction : int
{
    CHARGE_BLOCKED,
    CHARGE_INTERRUPT,
    SPECIAL_BLOCKED,
    SPECIAL_INTERRUPT,
    TAUNT_INIT,
    TAUNT_INTERRUPT,
    PARRY,
    REVERSAL,
    DODGE,
    ABILITY_RESIST,
    NONE // no action; stays the last member, since the agent's inputs include all members up to this one
};

class AgentSenses
{
public:
    enum class CurrentMove : int
    {
        Null,
        Idle,
        BlockingHighPose,
        BlockingHighHit,
        HitStandingHigh,
        DashBackward,
        DashForward_Far,
        TapAttack,
        TapAttackEnder,
        Charge_01_In,
        Charge_01_Loop,
        Action,
        GetUpAction,
        AnimationPlaying
    };
    /// The number of an agent's inputs.
    static constexpr size_t count = 67;

    /// Connects to the events of the computer opponent that plays by rules.
    explicit AgentSenses(TindraRandomAI& rules);
    std::vector<float> ReadInputs(bool allowInput) const;
    static CurrentMove MoveOf(const ControlsScript& fighter);
    /// Metres from the ring's middle towards the fighter's own corner.
    static float PlaceOf(const ControlsScript& fighter);

    eAiCustEnum custEnum = eAiCustEnum::MAX;
    eGameplayAction playerAction = eGameplayAction::NONE; // the opponent's last action
    eGameplayAction oppAction = eGameplayAction::NONE;
    /// Raised with the number of the player whose fighter has acted, and with the outcome.
    Event<int, eGameplayAction> OnAction;

private:
    void RecordNotice(int player, std::string_view what);

    const TindraRandomAI& m_rules;
    Connection m_situations;
    Connection m_notices;
};
