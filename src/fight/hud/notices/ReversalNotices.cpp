#include "fight/hud/notices/ReversalNotices.h"

#include "engine/scene/Time.h"
#include "fight/cards/Card.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/NoticeEvents.h"
#include "fight/flow/Reversals.h"
#include "fight/flow/TaughtFight.h"
#include "fight/flow/TutorialManager.h"
#include "fight/hud/notices/FightTips.h"
#include "fight/moves/MoveSetScript.h"

namespace {

/// Says which energy is needed to reverse the attacker's special: once for each kind, when the player lacks it for the
/// first time.
const char* Advice(const ControlsScript& attacker)
{
    const Ptr<Card> special = attacker.GetCurrentCard();
    const bool isSuper = special && special->m_specialTier == eCardTier::SP_SUPER;
    const char* text = isSuper ? "k_REVERSE_KEEP_SUPER" : "k_REVERSE_KEEP";
    return FightTips::IsToBeTold(text, 1) ? text : nullptr;
}

bool HasHeardOfThem() { return !TutorialManager::IsFirstFight() && !TaughtFight::HidesSpecials(KRN::localPlayer); }

}

void ReversalNotices::Follow(bool mayReverse, bool isNewToIt)
{
    constexpr float untilOffered = 0.2f;
    const ControlsScript& fighter = *KRN::GetLocalFighter();
    const ControlsScript& attacker = *fighter.opControlsScript;
    const bool isHeld =
        attacker.myMoveSetScript->IsReversible() && attacker.special.m_reversalResult == eReversalResult::NONE;
    const bool hasNone = isHeld && !mayReverse && HasHeardOfThem();
    const float before = std::exchange(m_secondsWithout, hasNone ? m_secondsWithout + Time::Delta() : 0.0f);
    if (before < untilOffered && m_secondsWithout >= untilOffered) {
        const char* text = Reversals::AreForbiddenBy(attacker) ? "k_REVERSE_FORBIDDEN" : Advice(attacker);
        if (text) NoticeEvents::Tell(KRN::localPlayer, text);
    }
    const bool isOver = std::exchange(m_mayReverse, mayReverse) && !mayReverse;
    if (isOver && !fighter.special.GetReverseResultCard() && isNewToIt)
        NoticeEvents::Tell(KRN::localPlayer, "k_REVERSE_TOO_LATE");
}
