#include "fight/hud/notices/ReversalNotices.h"

#include "engine/scene/Time.h"
#include "fight/cards/Card.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/NoticeEvents.h"
#include "fight/flow/Reversals.h"
#include "fight/flow/TaughtFight.h"
#include "fight/flow/TutorialManager.h"
#include "fight/moves/MoveSetScript.h"

namespace {

/// The greater the special, the more it takes.
const char* WhyNone(const ControlsScript& attacker)
{
    if (Reversals::AreForbiddenBy(attacker)) return "k_REVERSE_FORBIDDEN";
    const Ptr<Card> special = attacker.GetCurrentCard();
    const eCardTier tier = special ? special->m_specialTier : eCardTier::NONE;
    return tier == eCardTier::SP_SUPER       ? "k_REVERSE_TOO_DEAR_SUPER"
           : tier == eCardTier::SP_SIGNATURE ? "k_REVERSE_TOO_DEAR_SIGNATURE"
                                             : "k_REVERSE_TOO_DEAR";
}

bool HasHeardOfThem() { return !TutorialManager::IsFirstFight() && !TaughtFight::HidesSpecials(KRN::localPlayer); }

}

void ReversalNotices::Follow(bool mayReverse, bool isNewToIt)
{
    constexpr float untilOffered = 0.2f;
    const ControlsScript& fighter = *KRN::GetLocalFighter();
    const ControlsScript& attacker = *fighter.opControlsScript;
    const bool isHeld = attacker.myMoveSetScript->IsReversible() && attacker.m_reversalResult == eReversalResult::NONE;
    const bool hasNone = isHeld && !mayReverse && HasHeardOfThem();
    const float before = std::exchange(m_secondsWithout, hasNone ? m_secondsWithout + Time::Delta() : 0.0f);
    if (before < untilOffered && m_secondsWithout >= untilOffered)
        NoticeEvents::Tell(KRN::localPlayer, WhyNone(attacker));
    const bool isOver = std::exchange(m_mayReverse, mayReverse) && !mayReverse;
    if (isOver && !fighter.GetReverseResultCard() && isNewToIt)
        NoticeEvents::Tell(KRN::localPlayer, "k_REVERSE_TOO_LATE");
}
