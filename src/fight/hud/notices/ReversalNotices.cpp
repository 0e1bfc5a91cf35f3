#include "fight/hud/notices/ReversalNotices.h"

#include "engine/base/Contains.h"
#include "engine/scene/Time.h"
#include "fight/cards/Card.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/NoticeEvents.h"
#include "fight/flow/Reversals.h"
#include "fight/flow/TaughtFight.h"
#include "fight/flow/TutorialManager.h"
#include "fight/hands/Presses.h"
#include "fight/hud/notices/FightTips.h"
#include "fight/kinds/eRefusal.h"

#include <algorithm>

namespace {

/// Says which energy is needed to reverse the attacker's special: once for each kind, when the player lacks it for the
/// first time.
const char* AboutEnergy(const ControlsScript& attacker)
{
    const Ptr<Card> special = attacker.GetCurrentCard();
    const bool isSuper = special && special->m_specialTier == eCardTier::SP_SUPER;
    const char* text = isSuper ? "k_REVERSE_KEEP_SUPER" : "k_REVERSE_KEEP";
    return FightTips::CountShowing(text, 1) ? text : nullptr;
}

/// Says why some specials can't reverse the attacker's, though there is enough energy for them: only one that is as
/// great can. Null if the player has enough energy for none of those, or has been told.
const char* AboutLesserOnes(const ControlsScript& fighter, const ControlsScript& attacker)
{
    const std::vector<eButton> offered = Reversals::Offered(fighter);
    const auto isInVain = [&](eButton special) {
        return !Contains(offered, special) && Presses::CanPay(fighter, special);
    };
    const Ptr<Card> special = attacker.GetCurrentCard();
    if (!special || std::ranges::none_of(specialButtons, isInVain)) return nullptr;
    const char* text = special->m_specialTier == eCardTier::SP_SUPER ? "k_REVERSE_BY_SUPER" : "k_REVERSE_BY_SIGNATURE";
    return FightTips::CountShowing(text, 2) ? text : nullptr;
}

/// Whether the player has heard of reversals, and no drill forbids them now.
bool MayUseThem()
{
    return !TutorialManager::IsFirstFight() && !TaughtFight::HidesSpecials(KRN::localPlayer) &&
           !TaughtFight::Forbids(TaughtFight::Deed::Special);
}

}

void ReversalNotices::ShowIfDue(bool mayReverse, bool isNewToIt)
{
    constexpr float untilOffered = 0.2f;
    const ControlsScript& fighter = *KRN::GetLocalFighter();
    const ControlsScript& attacker = *fighter.opControlsScript;
    const Reversals::Obstacle obstacle = Reversals::ChanceOf(fighter).obstacle;
    const bool isRefused = obstacle == Reversals::Obstacle::Stun || obstacle == Reversals::Obstacle::Energy;
    const bool hasNone = isRefused && !mayReverse && MayUseThem();
    const float before = std::exchange(m_secondsWithout, hasNone ? m_secondsWithout + Time::Delta() : 0.0f);
    if (before < untilOffered && m_secondsWithout >= untilOffered) {
        const char* text = obstacle == Reversals::Obstacle::Stun ? "k_REVERSE_FORBIDDEN" : AboutEnergy(attacker);
        if (text) NoticeEvents::Show(KRN::localPlayer, text);
    }
    // the buttons' light goes out a moment before it is too late
    const bool isPossible = mayReverse || obstacle == Reversals::Obstacle::None;
    const bool wasPossible = std::exchange(m_mayReverse, isPossible), isOver = wasPossible && !isPossible;
    m_secondsInSpecial = attacker.isInSpecialMode() ? m_secondsInSpecial + Time::Delta() : 0.0f;
    if (isPossible && !wasPossible)
        if (const char* text = AboutLesserOnes(fighter, attacker)) NoticeEvents::Show(KRN::localPlayer, text);
    if (isOver && !fighter.special.GetReverseResultCard() && isNewToIt)
        NoticeEvents::Show(KRN::localPlayer, m_miss ? m_miss : "k_REVERSE_TOO_LATE");
    if (isOver || !KRN::IsInSpecial()) m_miss = nullptr;
}

void ReversalNotices::OnPressLost(eButton button, eRefusal why)
{
    // A press that comes sooner after the beginning of the opponent's special was meant for a special of the player.
    constexpr float toReact = 0.35f;
    if (why == eRefusal::OTHER_REVERSES)
        m_miss = "k_REVERSE_OTHER";
    else if (IsSpecial(button) && m_secondsInSpecial >= toReact && !m_mayReverse)
        m_miss = "k_REVERSE_TOO_EARLY";
}
