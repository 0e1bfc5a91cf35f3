#include "fight/hands/Presses.h"

#include "fight/abilities/RunningAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Reversals.h"
#include "fight/flow/TaughtFight.h"
#include "fight/hands/Hands.h"
#include "fight/hands/KRNController.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/teams/TagPlayer.h"
#include "fight/teams/TagTeam.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

namespace {

bool CanPayFor(const ControlsScript& fighter, const Ptr<Card>& card)
{
    const EnergySystem* energy = fighter.MyEnergySystem();
    return !card || !card->isSpecial() || !energy || energy->m_energy >= card->m_cost;
}

/// Whether the fighter has a partner who can come in, while the other team isn't tagging. Both teams may have called a
/// partner in the same step.
bool MayTag(const ControlsScript& fighter)
{
    return fighter.m_myTagPlayer && fighter.m_myTagPlayer->m_myTeam->GetAnotherAlivePlayerIndex() >= 0 &&
           !Hands::OfOther(fighter.playerNum).IsTagging();
}

/// The special that follows a successful charge: the deck's special for charges or, if there is none, any special.
Ptr<Card> ChargeCard(const ControlsScript& fighter, MoveMapBase& map)
{
    Ptr<Card>& card = map.m_chargeSuccessCard;
    if (!card) card = map.GetExclusiveChargeCard();
    if (!card) card = map.GetAnySpecial();
    if (card) card->m_chargeType = card->GetChargeTypeForLoop(fighter.m_CharacterDetailsRef->m_IsMale);
    return card;
}

}

bool Presses::IsBusy(const ControlsScript& fighter)
{
    const Ptr<MoveMapBase> map = fighter.GetMyMoveMap();
    return (map && map->m_decidedCard) || fighter.IsInSpecialMoveStart() || fighter.isInSpecialMode() ||
           fighter.special.isInSpecialMoveFlow || fighter.isIdleMoveCoroutineRunning || KRN::IsInCinematicMode();
}

bool Presses::CanPay(const ControlsScript& fighter, eButton button)
{
    const Ptr<MoveMapBase> map = fighter.GetMyMoveMap();
    return map && CanPayFor(fighter, map->GetCard(button));
}

AbilityBase* Presses::ForbiddenBy(const ControlsScript& fighter, eButton special)
{
    using enum eAbilityCategoryType;
    const eAbilityCategoryType category = special == eButton::MOVE_1   ? DISABLE_SUPER
                                          : special == eButton::MOVE_2 ? DISABLE_SIGNATURE
                                          : special == eButton::MOVE_3 ? DISABLE_SPECIAL
                                                                       : NONE;
    const ControlsScript* opponent = fighter.opControlsScript.Get();
    return opponent ? FindRunning(*opponent->m_CharacterDetailsRef, category) : nullptr;
}

/// Until a lesson has introduced specials, the opponent plays none, nor charges, which end in one.
static bool IsTooEarly(int player, eButton button)
{
    return !KRN::IsLocal(player) && TaughtFight::HidesSpecials(player) &&
           (IsSpecial(button) || button == eButton::CHARGE);
}

void Presses::ReverseOrPlay(int player, eButton button)
{
    ControlsScript* fighter = KRN::GetControlsScript(player);
    if (fighter && !Reversals::Answer(*fighter, button) && !IsBusy(*fighter)) Play(player, button);
}

bool Presses::Play(int player, eButton button, bool mustPay, eMyButton seen)
{
    const ControlsScript* fighter = KRN::GetControlsScript(player);
    KRNController* controller = KRN::GetController(player);
    const Ptr<MoveMapBase> map = fighter ? fighter->GetMyMoveMap() : nullptr;
    if (!map || !controller || ForbiddenBy(*fighter, button) || IsTooEarly(player, button)) return false;
    if (button == eButton::TAG && !MayTag(*fighter)) return false;
    const Ptr<Card> charge = button == eButton::CHARGE ? ChargeCard(*fighter, *map) : nullptr;
    const Ptr<Card> chosen = seen != eMyButton::NONE ? map->GetCardFromDeckByMyButton(seen) : nullptr;
    // whether the card's energy is paid later: that of a charge only when the charge hits
    const bool isPaidLater = charge != nullptr;
    if (mustPay && !isPaidLater && !CanPayFor(*fighter, chosen ? chosen : map->GetCard(button))) return false;
    const Ptr<InputReferences> input = controller->GetInputReference(
        chosen ? map->GetButtonPress(*chosen) : map->GetButtonPress(button, true, charge));
    if (!input) return false;
    // ends the last charge; Hands begins it again if the button is held
    if (charge) KRN::GetControlsScript(player)->m_ChargeStarted = false;
    controller->MarkPressed(input);
    return true;
}
