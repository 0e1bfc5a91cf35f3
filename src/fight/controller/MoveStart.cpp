// The beginning of every move, where its card is also paid for, counted and displayed.
#include "core/helpers/StringIdentifier.h"
#include "determinism/services/Det.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/SceneObject.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/controller/Counts.h"
#include "fight/controller/VoiceLines.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/events/NoticeEvents.h"
#include "fight/events/SpecialEvents.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/flow/ReplayManager.h"
#include "fight/hands/Hands.h"
#include "fight/hands/IComputerOpponent.h"
#include "fight/hands/KRNController.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/HitBoxesScript.h"
#include "fight/presentation/SpecialGuestController.h"
#include "fight/presentation/TagAnimController.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"

namespace {

constexpr float noticeSeconds = 3.0f;
constexpr float beforeStandUpSeconds = 0.02f;
constexpr int cinematicStars = 5;

bool IsGrip(const MoveInfo& move)
{
    return move.m_reversalType == eReversalResult::INIT_1 || move.m_reversalType == eReversalResult::INIT_2;
}

/// Whether the opponent is changing places with a partner. Until this is over, the fighter can't begin a move.
bool IsOtherSideTagging(const ControlsScript& fighter) { return Hands::OfOther(fighter.playerNum).IsChangingPlaces(); }

void ForgetRequests(const ControlsScript& fighter)
{
    Hands::Of(fighter.playerNum).ClearInputs();
    if (fighter.playerNum == 2 && IComputerOpponent::Of(2)) KRN::GetController(2)->GetCpuController()->ClearAllInputs();
}

/// Whether the move suits the requested card, if there is one: a special may only begin with a special card, a strike
/// only with a plain one.
bool IsRequestedMove(const ControlsScript& fighter, const MoveInfo& move)
{
    const Ptr<MoveMapBase> map = fighter.GetMyMoveMap();
    const Ptr<Card> requested = map ? map->RequestingCard() : nullptr;
    if (!requested) return true;
    return requested->isSpecial() ? !ControlsScript::IsT2TAttack(move) : move.m_reversalType != eReversalResult::INIT_1;
}

bool IsBoundToMatch(const Card& card)
{
    return card.m_isMatchSpecificMove == eMatchType::EVENT_A || card.m_isMatchSpecificMove == eMatchType::LADDER ||
           card.m_isMatchSpecificMove == eMatchType::EVENT_B;
}

void BeginTag(ControlsScript& fighter, const MoveInfo& move)
{
    LevelManager* level = KRN::MyLevelManager.Get();
    const Ptr<MoveMapBase> map = fighter.GetMyMoveMap();
    auto isTag = [](const Ptr<Card>& card) { return card && card->m_type == eMoveType::TAG_TRANSITION; };
    if (level && move.m_reversalType == eReversalResult::INIT_1 && map && isTag(map->RequestingCard()))
        level->NewTagOutInit1Start(fighter);
    if (move.m_reversalType != eReversalResult::INIT_2) return;
    if (level && isTag(fighter.m_currentCard)) level->NewTagOutInit2Start(fighter);
    fighter.opControlsScript->ResetBlockStun();
}

void RememberStepBack(const ControlsScript& fighter, const MoveInfo& move)
{
    const Ptr<Card> card = fighter.GetCurrentCard();
    const bool isSpecial = IsGrip(move) || move.m_reversalType == eReversalResult::REACTION_REVERSE ||
                           move.m_reversalType == eReversalResult::LOOP;
    if (card && card->m_type == eMoveType::DASH_BACKWARD && (!isSpecial || move.hits.empty()))
        fighter.TriggerAbilities(eAbilityTriggerType::DASH_BACK);
}

void CountByTier(ControlsScript& fighter, const Card& card)
{
    switch (card.m_specialTier) {
    case eCardTier::SP_CHARGE:
        ++fighter.inRound.ChargeCount;
        break;
    case eCardTier::SP_SHARED:
        ++fighter.inRound.SP1Count;
        break;
    case eCardTier::SP_SIGNATURE:
        ++fighter.inRound.SP2Count;
        break;
    case eCardTier::SP_SUPER:
        ++fighter.inRound.SP3Count;
        break;
    default:
        break;
    }
}

void ShowName(const ControlsScript& fighter, const Card& card)
{
    const std::string name = Texts::Get(card.m_name);
    if (card.m_specialTier == eCardTier::SP_SUPER &&
        fighter.m_CharacterDetailsRef->GetCharacterStars() >= cinematicStars)
        NoticeEvents::OnShowCinematicEvent(name, false);
    else
        NoticeEvents::OnUpdateMoveEvent(fighter.playerNum, name, noticeSeconds);
}

void ShowSpecial(ControlsScript& fighter, const MoveInfo& move)
{
    const Ptr<Card> card = fighter.GetCurrentCard();
    if (!card || fighter.special.m_canGameEnd || !fighter.special.isInSpecialMoveFlow || !card->isSpecial()) return;
    if (KRN::IsPerson(fighter.playerNum) && move.m_sourceLoopType == eLoopType::IRISH_WHIP && move.bHasDamageBarQTE &&
        !fighter.isReplaying && !QuickTimeEvents::HasDamageBar(fighter))
        fighter.ShowDamageBarQTE();
    if (!fighter.isReplaying && card->m_isMatchSpecificMove != eMatchType::LADDER) ShowName(fighter, *card);
}

void ShowSuccess(ControlsScript& fighter, const MoveInfo& move)
{
    const Ptr<Card> card = fighter.GetCurrentCard();
    if (card && card->isSpecial()) CountByTier(fighter, *card);
    if (!move.m_isPinType)
        ShowSpecial(fighter, move);
    else if (card && card->m_isSubmission)
        VoiceLines::SayOnce(fighter, "Sub Success");
    else
        VoiceLines::Say(fighter, "Pin Success");
    if (FightBase* fight = GameManager::CurrentFight(); fight && fighter.playerNum == 1) ++fight->m_spAttackCount;
}

void ShowBasicMove(ControlsScript& fighter, const MoveInfo& move)
{
    LevelManager* level = KRN::MyLevelManager.Get();
    if (move.m_basicType == eBasicMoveType::TAUNT) VoiceLines::Say(fighter, "Showboat");
    if (level && move.m_basicType == eBasicMoveType::TAG_TRANSITION_OUT) level->StartTagOut(fighter);
    if (level && move.m_basicType == eBasicMoveType::TAG_TRANSITION_IN) level->StartTagIn(fighter);
    if (KRN::IsPerson(fighter.playerNum) && move.m_chargeType != eChargeType::NONE)
        SpecialEvents::OnSpecialShowEvent(false, fighter.playerNum);
}

void ShowPinStart(ControlsScript& fighter, const MoveInfo& move)
{
    const Ptr<Card> card = fighter.GetCurrentCard();
    const bool isSubmission = card && card->m_isSubmission;
    fighter.SetUnitCharacterScale();
    if (!isSubmission) fighter.SayPinInit();
    if (isSubmission && move.m_isSubmissionPin)
        NoticeEvents::OnUpdateMoveEvent(fighter.playerNum, Texts::Get(card->m_name), noticeSeconds);
}

/// Called when the opponent has got free. After a hold, a notice tells the opponent's player; after a pin, there is
/// only a voice line. Then lets this fighter get up.
void ShowEscape(ControlsScript& fighter, const MoveInfo& move)
{
    const Ptr<Card> card = fighter.GetCurrentCard();
    if (card && card->m_isSubmission) {
        CountByTier(fighter, *card);
        const int held = fighter.opControlsScript->playerNum;
        if (KRN::IsLocal(held)) NoticeEvents::Show(held, "k_HOLD_OVER");
    } else if (move.m_isPinType) {
        VoiceLines::Say(fighter, "Pin Break");
    }
    // after a broken pin, the fighter gets up with the move that begins standing; otherwise with the one from the
    // ground
    const auto type = move.m_isPinType ? eStandUpType::IsStanding : eStandUpType::OnGround;
    Det::Scheduler().Schedule(&fighter, "ConnectStandUp",
                              {fighter.myMoveSetScript, &MoveSetScript::ConnectGetUp, type, true},
                              beforeStandUpSeconds);
}

void ShowReversal(ControlsScript& fighter)
{
    ++fighter.inRound.reversalCount;
    if (fighter.special.m_iContReversalCount < 2)
        VoiceLines::Say(fighter, "Reversals");
    else
        VoiceLines::SayOnce(fighter, "Double Reversals");
}

bool IsSelfInitiator(const ControlsScript& fighter)
{
    return fighter.GetCurrentCard() && !fighter.opControlsScript->GetCurrentCard();
}

/// Shows the beginning of the move, depending on its role in a special.
void ShowMove(ControlsScript& fighter, MoveInfo& move)
{
    switch (move.m_reversalType) {
    case eReversalResult::BASIC:
        ShowBasicMove(fighter, move);
        break;
    case eReversalResult::INIT_1:
        move.m_isPinType ? ShowPinStart(fighter, move) : void(fighter.special.m_isForcePin = false);
        break;
    case eReversalResult::LOOP:
        if (KRN::IsPerson(fighter.playerNum) && move.m_sourceLoopType == eLoopType::NONE)
            SpecialEvents::OnSpecialShowEvent(false, fighter.playerNum);
        break;
    case eReversalResult::SUCCESS:
        ShowSuccess(fighter, move);
        break;
    case eReversalResult::COUNTER:
        ShowEscape(fighter, move);
        break;
    case eReversalResult::REACTION_REVERSE:
        ShowReversal(fighter);
        break;
    case eReversalResult::REVERSE:
        move.hitAnimationOverride = true;
        if (const Ptr<MoveInfo>& theirs = fighter.opControlsScript->currentMove) theirs->hitAnimationOverride = true;
        break;
    case eReversalResult::NONE:
        if (!move.opponentOverride.empty() && IsSelfInitiator(fighter))
            SpecialEvents::OnDisplayReversalEvent(nullptr, 0.0f);
        break;
    default:
        break;
    }
}

void LeaveRing(ControlsScript& fighter, const MoveInfo& move)
{
    if (!fighter.IsInTagTransitionTandemSuccess(move)) return;
    fighter.held.m_eSavedTriggerForZeroHealth = false;
    CharacterAbilities::CancelAllAbilitiesOnTagOut(*fighter.m_CharacterDetailsRef);
    CharacterAbilities::CancelDebuffAbilitiesOnTagOut(*fighter.opControlsScript->m_CharacterDetailsRef);
    if (KRN::MyLevelManager) KRN::MyLevelManager->NewTagTagOutStart(fighter);
}

void SetCardForCurrentMove(ControlsScript& fighter, const MoveInfo& move)
{
    const Ptr<MoveMapBase> map = fighter.GetMyMoveMap();
    const bool isLadderLoop =
        move.m_reversalType == eReversalResult::LOOP_DAMAGE && move.m_sourceLoopType == eLoopType::LADDER_VORK;
    if (!map || isLadderLoop) return;
    const Ptr<Card> card = map->RequestingCard();
    map->MarkDecidedAsPressed();
    fighter.OnMoveUsed(card, true);
    if (move.m_reversalType == eReversalResult::INIT_1 && !move.m_isPinType) fighter.ConsumeEnergy(card, false);
}

/// Prepares the fighter for the move. SetCardForCurrentMove comes last, since it may end the move again.
void Begin(ControlsScript& fighter, const Ptr<MoveInfo>& move)
{
    if (ReplayManager::IsRecordedBySetMove(*move)) ControlsScript::OnSpecialMove(move, &fighter);
    fighter.m_isInIdle = false;
    fighter.isBlocking = false; // a special would never end while its fighter still blocks
    move->m_IsHitMiss = false;
    if (std::exchange(fighter.m_shouldScaleAtMoveStart, false)) fighter.SetHighCharacterScale();
    if (FightBase* fight = GameManager::CurrentFight(); fight && fighter.playerNum == 1)
        fight->m_bStopHitCounter = false;
    BeginTag(fighter, *move);
    SetCardForCurrentMove(fighter, *move);
}

/// Moves the fighter to its own side of the ring, where the props are. An opponent in that place doesn't push the
/// fighter away, since the move places the opponent, too.
void TakePlaceOfMove(ControlsScript& fighter, const MoveInfo& move)
{
    const bool isFirst = fighter.playerNum == 1;
    fighter.ignoreCollisionMass = true;
    fighter.m_mirror = isFirst ? -1 : 1;
    fighter.standardYRotation = isFirst ? 90.0f : -90.0f;
    fighter.Object().SetPosition(move.m_resetPosition * static_cast<float>(fighter.m_mirror));
}

/// Calls the guest, or the partner in the corner, who takes part in the move. Guests are friends of players, so none
/// comes for the computer. None comes in the replay behind the results either, since no text would name them there.
void CallGuest(const ControlsScript& fighter)
{
    const Ptr<Card> card = fighter.GetCurrentCard();
    LevelManager* level = KRN::MyLevelManager.Get();
    const bool hasGuest = card && card->m_isGuestInvolved && !fighter.isReplaying && !KRN::GetCPU(fighter.playerNum);
    if (hasGuest && level && level->m_guestController) level->m_guestController->PlayGuest(*card, fighter.playerNum);
    if (card && card->m_isTandemTagMove) TagAnimController::StartTandemAction(*card, fighter);
}

void ManageSpecialUI(ControlsScript& fighter, const MoveInfo& move)
{
    const Ptr<Card> card = fighter.GetCurrentCard();
    if (card && card->m_isSubmission && move.m_reversalType == eReversalResult::LOOP && move.m_isPinType)
        fighter.special.bHasSubmission = true;
}

void Announce(ControlsScript& fighter, const Ptr<MoveInfo>& move)
{
    if (fighter.m_callBackMgr) fighter.m_callBackMgr->OnSetMove(move);
    KRN::FireMove(move, fighter.myInfo.get());
    ManageSpecialUI(fighter, *move);
    if (move->m_basicType == eBasicMoveType::TRANSITION) fighter.m_healthManager->ProcessPoison();
    RememberStepBack(fighter, *move);
    LeaveRing(fighter, *move);
    if (move->m_isResetPositionAtStart) TakePlaceOfMove(fighter, *move);
    if (move->m_reversalType == eReversalResult::SUCCESS && !move->m_isPinType) CallGuest(fighter);
    if (move->m_reversalType == eReversalResult::BASIC || move->m_reversalType == eReversalResult::INIT_1)
        fighter.PlayIdleMove();
    ShowMove(fighter, *move);
}

/// Shows or hides the parts of the body, since some moves hide parts from their first frame on.
void ShowBodyParts(const ControlsScript& fighter)
{
    for (const Ptr<HitBox>& box : fighter.myHitBoxesScript->hitBoxes) {
        if (box->bodyPart == BodyPart::none || !box->position) continue;
        bool isVisible = box->defaultVisibility;
        if (fighter.currentMove)
            for (BodyPartVisibilityChange& change : fighter.currentMove->bodyPartVisibilityChanges) {
                if (change.castingFrame != 0 || change.bodyPart != box->bodyPart) continue;
                isVisible = change.visible;
                change.casted = true;
            }
        box->position->SetActive(isVisible);
    }
}

}

void ControlsScript::SetMove(Ptr<MoveInfo> move)
{
    const bool fits = move && IsRequestedMove(*this, *move), mustWait = IsOtherSideTagging(*this);
    currentMove = fits && !mustWait ? move : nullptr;
    // a strike has come instead of the special that was asked for
    if (move && !fits && !mustWait && ControlsScript::IsT2TAttack(*move)) ForgetRequests(*this);
    const bool decides = currentMove && m_currentCard && IsBoundToMatch(*m_currentCard) &&
                         move->m_reversalType == eReversalResult::SUCCESS;
    if (decides) move->m_strCustomData = StringIdentifier::QUIT_WITH_OUTRO;
    if (currentMove) Begin(*this, move);
    if (currentMove) Announce(*this, currentMove);
    if (decides && currentMove == move && !isReplaying && !opControlsScript->isReplaying) DecideFight();
    if (move && move->m_reversalType != eReversalResult::LOOP) special.m_qteResult = eReversalResult::NONE;
    ShowBodyParts(*this);
    Counts::GameplayQVAData(*this);
    Counts::GameplayMovesLog(*this);
}

void ControlsScript::OnMoveUsed(Ptr<Card> card, bool isCardAssign)
{
    if (card && card != m_currentCard)
        NewMoveStart(card);
    else if (!card && !isCardAssign)
        OnIdle();
}

bool ControlsScript::IsTagTransitionCard(const Ptr<Card>& card) const
{
    return card && card->isSpecial() && card->m_type == eMoveType::TAG_TRANSITION;
}

bool ControlsScript::IsInSpecialMoveStart() const
{
    return currentMove && IsGrip(*currentMove) && !currentMove->m_isPinType;
}
