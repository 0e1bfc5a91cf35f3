#include "fight/ai/agents/AgentSenses.h"

#include "engine/scene/SceneObject.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/NoticeEvents.h"
#include "fight/moves/MoveInfo.h"

#include <utility>

namespace {

/// Adds one number for each member of an enumeration: 1 for the current value, 0 for the others.
template <class E> void Add(std::vector<float>& numbers, E value, size_t members)
{
    const size_t first = numbers.size();
    numbers.resize(first + members);
    numbers[first + static_cast<size_t>(value)] = 1.0f;
}

constexpr size_t situations = static_cast<size_t>(eAiCustEnum::MAX) + 1;
constexpr size_t actions = static_cast<size_t>(eGameplayAction::NONE) + 1;
constexpr size_t moves = static_cast<size_t>(AgentSenses::CurrentMove::AnimationPlaying) + 1;
static_assert(4 + situations + 2 * actions + 2 * moves == AgentSenses::count);

}

AgentSenses::AgentSenses(TindraRandomAI& rules)
    : m_rules(rules),
      m_situations(rules.OnChangeState.Connect([this](eAiCustEnum situation) { custEnum = situation; })),
      m_notices(NoticeEvents::OnUpdateActionEvent.Connect(
          [this](int player, const auto&, float, std::string_view what) { RecordNotice(player, what); }))
{}

void AgentSenses::RecordNotice(int player, std::string_view what)
{
    static constexpr std::pair<std::string_view, eGameplayAction> names[] = {
        {"k_PARRY", eGameplayAction::PARRY},
        {"k_DODGE", eGameplayAction::DODGE},
        {"k_GAMEPLAY_NOTIFICATION_CH_INTERRUPT", eGameplayAction::CHARGE_INTERRUPT}};
    for (const auto& [key, action] : names) {
        if (key != what) continue;
        (player == m_rules.GetPlayer() ? oppAction : playerAction) = action;
        return OnAction(player, action);
    }
}

AgentSenses::CurrentMove AgentSenses::MoveOf(const ControlsScript& fighter)
{
    using enum CurrentMove;
    if (KRN::IsInCinematicMode()) return AnimationPlaying;
    const Ptr<MoveInfo>& move = fighter.currentMove;
    if (!move) {
        if (fighter.isBlocking) return fighter.stun.blockStunned ? BlockingHighHit : BlockingHighPose;
        return fighter.currentSubState == SubStates::Stunned ? HitStandingHigh : Idle;
    }
    if (fighter.IsInCharge()) return move->m_reversalType == eReversalResult::LOOP ? Charge_01_Loop : Charge_01_In;
    if (IsStrike(move->m_basicType)) return move->m_isOverrideExecutionBuffer ? TapAttack : TapAttackEnder;
    if (move->moveName.starts_with("DashBackward")) return DashBackward;
    if (move->moveName.starts_with("DashForward")) return DashForward_Far;
    return move->m_isStandupType ? GetUpAction : Action;
}

/// Returns how far the fighter stands from the ring's middle, towards the fighter's own corner; negative beyond the
/// middle. The first fighter's corner is at the left.
float AgentSenses::PlaceOf(const ControlsScript& fighter)
{
    const float x = fighter.Object().Position().x;
    return fighter.playerNum == 1 ? -x : x;
}

/// Returns the agent's inputs: the fight as seen from the second fighter's corner, whichever side the agent plays, so
/// that a trained agent can play both.
std::vector<float> AgentSenses::ReadInputs(bool allowInput) const
{
    const ControlsScript* own = KRN::GetControlsScript(m_rules.GetPlayer());
    const ControlsScript* other = own ? own->opControlsScript.Get() : nullptr;
    if (!other) return std::vector<float>(count);
    std::vector<float> numbers{-PlaceOf(*other), PlaceOf(*own), static_cast<float>(KRN::IsInCinematicMode()),
                               static_cast<float>(allowInput)};
    numbers.reserve(count);
    Add(numbers, custEnum, situations);
    Add(numbers, playerAction, actions);
    Add(numbers, oppAction, actions);
    Add(numbers, MoveOf(*other), moves);
    Add(numbers, MoveOf(*own), moves);
    return numbers;
}
