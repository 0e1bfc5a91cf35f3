// Moves that are forced on a fighter, and the cards that the fighter plays.
#include "engine/scene/SceneObject.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/events/NoticeEvents.h"
#include "fight/events/SpecialEvents.h"
#include "fight/hands/Hands.h"
#include "fight/hands/IComputerOpponent.h"
#include "fight/hands/KRNController.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"

namespace {

// The order of the conditions matters: the button is reassigned for computer fighters too, and
// only the event is limited to people.
void AssignNew(ControlsScript& fighter)
{
    const Ptr<MoveMapBase> map = fighter.GetMyMoveMap();
    if (map && map->ReassignNewButton() && KRN::IsPerson(fighter.playerNum))
        SpecialEvents::OnSpecialResetEvent(fighter.playerNum == 1, fighter.playerNum != 1);
}

}

// --- Forced moves

void ControlsScript::ForgetInputs()
{
    // Only people have hands to clear here, and even their controller may lack a human part. The
    // computer's inputs are reset separately below.
    for (int player : {1, 2}) {
        if (!KRN::IsPerson(player)) continue;
        Hands::Of(player).ClearInputs();
        Hands::Of(player).ResetChargeFlag();
        if (AbstractInputController* person = KRN::GetController(player)->GetHumanController())
            person->ClearAllInputs();
    }
    if (IComputerOpponent* ai = IComputerOpponent::Of(2)) ai->ResetInputs();
}

void ControlsScript::ForceTaunt()
{
    const Ptr<MoveMapBase> map = GetMyMoveMap();
    const Ptr<Card> card = map ? map->GetCardByMoveType(eMoveType::TAUNT) : nullptr;
    const Ptr<MoveInfo> taunt = card ? map->MyMoveLookUp().GetBasicMoveForCard(*card) : nullptr;
    // Everything is looked up before anything changes, so a fighter without a taunt is left
    // untouched, and a forced taunt that is already running isn't restarted.
    if (!taunt || MustTaunt()) return;
    ForgetInputs();
    storedMove = nullptr;
    SetFlow_OFF();
    KillCurrentMove(true);
    if (!IsActive()) return; // stops if the move's end has brought in the partner
    // Cleared directly, because SetCurrentCard would refuse to replace a special and would
    // announce an interrupted taunt.
    m_currentCard = nullptr;
    SetCurrentCard(card);
    map->Decide(card);
    const Ptr<MoveInfo> forced = myMoveSetScript->InstantiateMove(taunt);
    // The mark is set on the instance that is about to be played. MustTaunt reads it from
    // currentMove, so it lapses by itself when another move takes over.
    forced->isForced = true;
    SetMove(forced);
}

bool ControlsScript::MustTaunt() const { return currentMove && currentMove->isForced; }

// --- The current card

void ControlsScript::SetCurrentCard(Ptr<Card> card)
{
    // the special stays the current card until it is over
    if (card && m_currentCard && m_currentCard->isSpecial()) return;
    // Null skips both this notice and the refusal above, so SetCurrentCard(nullptr) clears even a
    // special.
    if (card && m_currentCard && m_currentCard->m_type == eMoveType::TAUNT)
        NoticeEvents::Show(playerNum, "k_GAMEPLAY_NOTIFICATION_TAUNT_INTERRUPT");
    m_currentCard = card;
    if (!card) return;
    // Survives the clearing of the current card, so GetLastCard can still tell what was played.
    m_lastCard = card;
    if (card->isSpecial()) lastPerformedButton = card->m_myButton;
}

// Leaves m_lastCard as it is.
void ControlsScript::KillCurrentCard() { m_currentCard = nullptr; }

// The card must not be null if the fighter has a move map.
void ControlsScript::NewMoveStart(Ptr<Card> card)
{
    SetCurrentCard(card);
    if (const Ptr<MoveMapBase> map = GetMyMoveMap(); map && card->isSpecial()) map->RemoveUsedButton(card);
}

void ControlsScript::OnIdle()
{
    // Brings the fighter back to the floor, in case a move has left the root at another height.
    const Vec3 place = Object().Position();
    Object().SetPosition({place.x, 0.0f, place.z});
    isCinematic = false;
    if (const Ptr<MoveMapBase> map = GetMyMoveMap()) {
        map->Decide(nullptr); // drops the requested card, which can't begin any more
        // kept if a stored move may still need the same card
        if (!storedMove && map->m_pressedCard == GetCurrentCard()) map->m_pressedCard = nullptr;
    }
    if (FightBase* fight = GameManager::CurrentFight(); fight && playerNum == 1) fight->m_bStopHitCounter = false;
    // Must follow the comparison with m_pressedCard above, which needs the card that has just
    // ended.
    SetCurrentCard(nullptr);
    AssignNew(*this);
    special.SetReverseResultCard(nullptr);
    if (KRN::IsLocal(playerNum)) SpecialEvents::OnDisplayReversalEvent(nullptr, 0.0f);
}

bool ControlsScript::CheckConsumeNoEnergyAbility(eAbilityCategoryType category)
{
    return CharacterAbilities::HasRunningAbility(*m_CharacterDetailsRef, category);
}
