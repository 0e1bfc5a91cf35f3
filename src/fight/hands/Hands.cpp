#include "fight/hands/Hands.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "fight/abilities/assist/AssistAbilityManager.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/NoticeEvents.h"
#include "fight/events/SpecialEvents.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/Reversals.h"
#include "fight/flow/TaughtFight.h"
#include "fight/hands/IComputerOpponent.h"
#include "fight/hands/KRNController.h"
#include "fight/hands/Presses.h"
#include "fight/kinds/eMatchType.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/teams/ManagerPower.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

namespace {

constexpr float spamSeconds = 0.5f;
constexpr int fairBlocks = 2;           // number of blocks in quick succession that may still parry
constexpr float tagRequestLasts = 1.0f; // seconds after which a call for a partner expires if no tag begins
// seconds in which the player can see the chance for a joint strike and press the button
constexpr float chanceLasts = 0.6f;
constexpr float partnerStays = 8.0f; // seconds after a tag in which the team can't tag again

/// Of several buttons in one step, the one with the lowest level counts. The order is fixed in code, since two devices
/// must agree on it.
int PriorityOf(eButton button)
{
    switch (button) {
    case eButton::MOVE_1:
    case eButton::MOVE_2:
    case eButton::MOVE_3:
    case eButton::TAG:
        return 0;
    case eButton::BLOCK:
        return 1;
    case eButton::CHARGE:
        return 2;
    case eButton::TAP:
        return 3;
    case eButton::RIGHT_SWIPE:
    case eButton::RIGHT_SWIPE_FAR:
        return 4;
    case eButton::TAUNT:
        return 5;
    case eButton::DASH_FORWARD:
    case eButton::DASH_FORWARD_FAR:
        return 6;
    case eButton::DASH_BACK:
        return 7;
    default:
        return 8;
    }
}

/// Ends every kind of stun that a blow has caused.
void FreeFromStun(ControlsScript& fighter)
{
    fighter.ResetStunAnim();
    fighter.ResetStun();
    if (fighter.stun.blockStunned || fighter.isBlocking) fighter.ResetBlockStun();
}

/// Whether the fighter stands, and plays no move or only a basic one, such as a strike.
bool IsOpen(const ControlsScript& fighter)
{
    const Ptr<MoveInfo>& move = fighter.currentMove;
    return fighter.currentState == PossibleStates::Stand && (!move || move->m_reversalType == eReversalResult::BASIC);
}

/// Whether the move is a strike or a dash. A special that is requested during it begins at its end.
bool IsShort(const MoveInfo& move)
{
    return ControlsScript::IsT2TAttack(move) ||
           (move.m_reversalType == eReversalResult::BASIC && move.m_basicType == eBasicMoveType::TRANSITION);
}

/// Returns why a stunned fighter can't act.
eRefusal StunOf(const ControlsScript& fighter)
{
    return fighter.stun.IsInPhysicalStun_Anim() ? eRefusal::DAZED : eRefusal::BEING_HIT;
}

bool IsSoonFree(const ControlsScript& fighter)
{
    const Ptr<MoveInfo>& move = fighter.currentMove;
    return move && IsShort(*move) && move->currentFrame < move->totalFrames - 1;
}

}

Hands& Hands::Of(int player) { return KRN::fight.hands[static_cast<size_t>(player - 1)]; }

ControlsScript& Hands::Fighter() const { return *KRN::GetControlsScript(m_player); }

void Hands::Describe(Fields& f)
{
    MEMBERS(f, m_blockTap, m_walk, m_tagStage, m_TagCount, m_press, m_pressedCard, m_BufferedInput, m_bufferedCard,
            m_fInputBufferTime, m_moveAtPress, m_forcedMove, m_parries, m_endsWithTouch, m_holdsCharge,
            m_BlockExploitCounter, m_BlockExploitTracker, m_tagRequestSeconds, m_togetherSeconds, m_stayingSeconds);
    SKIPPED(f, m_chargeTap, m_player);
}

void Hands::DescribeStatics(Fields& f)
{
    f("p1", Of(1));
    f("p2", Of(2));
}

// --- Wishes

void Hands::ReleaseAll()
{
    if (!KRN::GetCPU(KRN::localPlayer))
        Decisions::Make(KRN::localPlayer, Decisions::Kind::Wish, static_cast<int>(Wish::ReleaseAll));
}

void Hands::ApplyWish(Wish wish, int what, int more)
{
    ControlsScript* fighter = KRN::GetControlsScript(m_player);
    if (!fighter || !fighter->GetMyMoveMap()) return;
    switch (wish) {
    case Wish::Press:
        return KeepPress(static_cast<eButton>(what), static_cast<eMyButton>(more));
    case Wish::SwipeRight: {
        const eButton button = ButtonForSwipe(what != 0);
        return KeepPress(button, button == eButton::RIGHT_SWIPE ? static_cast<eMyButton>(more) : eMyButton::NONE);
    }
    case Wish::Block:
        return HoldBlock(what != 0);
    case Wish::Walk:
        m_walk = what;
        break;
    case Wish::Tag:
        return CallPartner(what);
    case Wish::ReleaseAll:
        EndCharge();
        if (fighter->isBlocking || fighter->stun.blockStunned) fighter->ResetBlockStun();
        break;
    case Wish::Assist:
        return CallForHelp(what);
    case Wish::Manager:
        return ManagerPower::FromCode(what).Apply();
    case Wish::EndCharge:
        return EndCharge();
    }
}

void Hands::CarryOutAct(Act act, int argument)
{
    if (!KRN::GetControlsScript(m_player)) return;
    ControlsScript& fighter = Fighter();
    const ControlsScript& opponent = *fighter.opControlsScript;
    switch (act) {
    case Act::HoldBlock:
    case Act::HoldBlockToParry:
        // A new block begins to count its seconds from 0. So it may parry a charge, even while the fighter still reels
        // from the last blow.
        if (!m_blockTap && act == Act::HoldBlock) fighter.blockSeconds = 0.0f;
        m_blockTap = true;
        m_parries = act == Act::HoldBlockToParry;
        m_endsWithTouch = false;
        break;
    case Act::LetGoOfBlock:
        m_blockTap = false;
        break;
    case Act::ShakeOffStun:
        fighter.ResetStun();
        if (fighter.stun.blockStunned) fighter.ResetBlockStun();
        break;
    case Act::Parry:
        fighter.ForceParry();
        break;
    case Act::TagOut:
        TagManager::Current().TeamOf(m_player)->m_playerToBeTaggedIn = argument;
        BeginTag();
        break;
    case Act::LeaveLoop:
        if (const Ptr<MoveInfo> special = opponent.currentMove) opponent.myMoveSetScript->ExitLoopIfAllSet(special);
        break;
    case Act::HoldCharge:
        fighter.m_ChargeStarted = argument != 0;
        break;
    }
}

// --- Presses

void Hands::KeepPress(eButton button, eMyButton card)
{
    if (button == eButton::CHARGE) m_holdsCharge = true;
    const bool isBlocked = m_blockTap && PriorityOf(eButton::BLOCK) < PriorityOf(button);
    if (isBlocked || PriorityOf(button) > PriorityOf(m_press)) return;
    m_press = button;
    m_pressedCard = card;
}

/// Returns the button that a swipe stands for. Touch players have no button for dashes, so a swipe from afar runs
/// towards the opponent.
eButton Hands::ButtonForSwipe(bool isGamepad) const
{
    const bool isFar = !isGamepad && Fighter().DistancePercent() > DISTANCE_STRIKE;
    if (!May(isFar ? Deed::Forward : Deed::Swipe)) return eButton::MAX;
    return isFar ? eButton::DASH_FORWARD_FAR : eButton::RIGHT_SWIPE;
}

/// Called at the beginning of each step: tries to carry out the press that waits, until its move begins or the press
/// expires.
void Hands::BeginStep()
{
    CountStep(Time::FixedDelta());
    if (!KRN::GetControlsScript(m_player)) return;
    if (AreBound()) ResetBufferedInput();
    QueuePress();
    if (m_BufferedInput == eButton::MAX) return;
    if (Reversals::Answer(Fighter(), m_BufferedInput)) return ResetBufferedInput();
    const Readiness readiness = ReadinessFor(m_BufferedInput);
    if (readiness == Readiness::Soon) {
        // The player has pressed a special while the fighter still plays a strike. Remembers this strike, since the
        // press lapses as soon as the fighter begins another move than the remembered one.
        if (IsSpecial(m_BufferedInput) && IsSoonFree(Fighter())) m_moveAtPress = Fighter().currentMove;
        return;
    }
    if (readiness == Readiness::Never || !Presses::Play(m_player, m_BufferedInput, true, m_bufferedCard)) {
        ShowPressWasLost();
        return ResetBufferedInput();
    }
    if (m_BufferedInput == eButton::CHARGE) Fighter().m_ChargeStarted = m_holdsCharge;
    m_moveAtPress = Fighter().currentMove;
    if (m_BufferedInput == eButton::TAG && !m_moveAtPress) {
        ResetBufferedInput(); // forgets the waiting press, since the tag replaces the fighter's other actions
        BeginTag();
    }
}

/// Lets the press of this step wait for its turn. If a special waits already, a strike doesn't replace it.
void Hands::QueuePress()
{
    const eButton press = std::exchange(m_press, eButton::MAX);
    if (press == eButton::MAX || (IsSpecial(m_BufferedInput) && !IsSpecial(press))) return;
    m_BufferedInput = press;
    m_bufferedCard = m_pressedCard;
    m_fInputBufferTime = 0.0f;
    m_moveAtPress = Fighter().currentMove;
}

/// Tells the player that the press had no effect.
void Hands::ShowPressWasLost() const
{
    const Ptr<MoveInfo>& move = Fighter().currentMove;
    const bool hasBegun = move && move != m_moveAtPress;
    if (!hasBegun && !DeterminismMode::IsResimulating() && KRN::IsLocal(m_player))
        SpecialEvents::OnPressLostEvent(m_BufferedInput, RefusalOf(m_BufferedInput));
}

/// Why the fighter can't carry out a press that was made `secondsAgo`: it would expire before the fighter is free.
/// Empty if the fighter can.
std::optional<eRefusal> Hands::ReasonForWaiting(float secondsAgo) const
{
    const ControlsScript& fighter = Fighter();
    if (IsTagging() || OfOther(m_player).IsChangingPlaces()) return eRefusal::CHANGING;
    if (Presses::IsBusy(fighter)) return eRefusal::BUSY;
    if (fighter.stun.gotBlockedStunTime > 0.0f) return eRefusal::AFTER_BLOCK;
    const bool isStunned = !fighter.currentMove && fighter.stun.stunTime > 0.0f &&
                           fighter.stun.comboEndStunTime <= 0.0f &&
                           secondsAgo + fighter.stun.stunTime > INPUT_BUFFER_TIME;
    return isStunned ? std::optional(StunOf(fighter)) : std::nullopt;
}

eRefusal Hands::RefusalOf(eButton button) const
{
    const ControlsScript& fighter = Fighter();
    if (!Reversals::Offered(fighter).empty()) return eRefusal::OTHER_REVERSES;
    if (TaughtFight::Forbids(button) || Presses::ForbiddenBy(fighter, button)) return eRefusal::FORBIDDEN;
    if (!Presses::CanPay(fighter, button)) return eRefusal::UNPAID;
    if (const auto reason = ReasonForWaiting(m_fInputBufferTime)) return *reason;
    if (const Ptr<Card> card = fighter.GetCurrentCard(); card && card->m_type == eMoveType::TAUNT)
        return eRefusal::TAUNTING;
    const bool isStunned = !fighter.currentMove && fighter.stun.stunTime > 0.0f;
    return isStunned && fighter.stun.comboEndStunTime <= 0.0f ? StunOf(fighter) : eRefusal::BUSY;
}

Hands::Readiness Hands::ReadinessFor(eButton button) const
{
    const ControlsScript& fighter = Fighter();
    if (IsHeldUp(m_fInputBufferTime)) return Readiness::Never;
    if (!fighter.currentMove && fighter.stun.stunTime > 0.0f)
        return button != eButton::CHARGE ? Readiness::Soon : Readiness::Never;
    if (IsSpecial(button) && IsSoonFree(fighter)) return Readiness::Soon;
    // drops the press if it has already started a move
    if (fighter.currentMove && fighter.currentMove != m_moveAtPress) return Readiness::Never;
    if (m_fInputBufferTime > INPUT_BUFFER_TIME) return Readiness::Never;
    // During a charge (an attack that the fighter runs into), the special has to wait: it would use up the card that is
    // needed for the strike at the charge's end.
    if (fighter.currentMove && fighter.IsInCharge()) return Readiness::Soon;
    const bool isFreeNow = !fighter.currentMove && m_moveAtPress;
    return fighter.storedMove && !isFreeNow ? Readiness::Soon : Readiness::Now;
}

void Hands::CountStep(float seconds)
{
    const ControlsScript* fighter = KRN::GetControlsScript(m_player);
    const bool isWaitingForMove = IsSpecial(m_BufferedInput) && fighter && IsSoonFree(*fighter);
    if (m_BufferedInput != eButton::MAX && !isWaitingForMove) m_fInputBufferTime += seconds;
    m_BlockExploitTracker += seconds;
    m_stayingSeconds = std::max(m_stayingSeconds - seconds, 0.0f);
    if (m_BlockExploitTracker > spamSeconds) m_BlockExploitCounter = 0;
    // Whether a partner was called and no tag has begun yet. Such a call expires after a while, so that the fighter can
    // act again.
    const bool isCalling = m_tagStage == TagStage::InputGiven;
    m_tagRequestSeconds = isCalling ? m_tagRequestSeconds + seconds : 0.0f;
    if (m_tagRequestSeconds > tagRequestLasts) EndTagUntil(TagStage::InputGiven);
    // Ends a tag that has begun as soon as the fighter plays no move any more, whatever has ended the last one. While
    // the player only calls a partner, no tag has begun yet.
    if (fighter && !fighter->currentMove && !fighter->storedMove && !isCalling) m_tagStage = TagStage::None;
    if (HasChanceForTwo())
        m_togetherSeconds = chanceLasts;
    else if (m_press != eButton::TAG && m_BufferedInput != eButton::TAG)
        m_togetherSeconds = std::max(m_togetherSeconds - seconds, 0.0f);
}

// --- Held buttons

void Hands::HoldBlock(bool isHeld)
{
    if (isHeld && !m_blockTap) {
        ++m_BlockExploitCounter;
        m_BlockExploitTracker = 0.0f;
    }
    m_blockTap = isHeld;
    m_parries = m_endsWithTouch = true;
}

/// Releases the charge's button, so that the fighter strikes at the end of the run.
void Hands::EndCharge() { m_holdsCharge = Fighter().m_ChargeStarted = false; }

bool Hands::GetBlockSpamExploit() const { return m_BlockExploitCounter > fairBlocks; }

bool Hands::IsAutoParryActive() const
{
    return CharacterAbilities::HasRunningAbility(*Fighter().m_CharacterDetailsRef, eAbilityCategoryType::AUTOPARRY);
}

float Hands::GuardAge() const { return IsAutoParryActive() ? 0.0f : Fighter().blockSeconds; }

bool Hands::Holds(ButtonPress button) const
{
    if (button == ButtonPress::Button5) return m_blockTap;
    if (m_walk == 0) return false;
    const ControlsScript* fighter = KRN::GetControlsScript(m_player);
    const int forward = fighter ? -fighter->m_mirror : 0;
    if (forward == 0) return false;
    return button == (m_walk == forward ? ButtonPress::Button1 : ButtonPress::Button2);
}

// --- Partners

/// Whether the fighter is neither stunned nor held up by anything else.
bool Hands::IsFree() const { return !Fighter().stun.m_isInPhysicalStun && !IsHeldUp(0.0f); }

/// Whether the fighter is in a pin or a hold, or gets up.
static bool IsOnMat(const ControlsScript& fighter)
{
    const Ptr<MoveInfo>& move = fighter.currentMove;
    return move && (move->m_isPinType || move->m_isStandupType);
}

const char* Hands::WhyNobodyComes() const
{
    const ControlsScript* fighter = KRN::GetControlsScript(m_player);
    if (!fighter || !fighter->opControlsScript || IsTagging()) return "";
    if (OfOther(m_player).IsTagging()) return "k_TAG_OTHERS";
    const ControlsScript& opponent = *fighter->opControlsScript;
    const bool isInCharge = fighter->IsInCharge() || opponent.IsInCharge();
    if (isInCharge || KRN::IsInSpecial() || KRN::IsInCinematicMode() || Presses::IsBusy(*fighter) ||
        !fighter->IsTagAllowed() || !opponent.IsTagAllowed()) {
        if (IsOnMat(*fighter) || IsOnMat(opponent)) return "k_TAG_ON_MAT";
        return isInCharge ? "k_TAG_IN_CHARGE" : "k_TAG_IN_SPECIAL";
    }
    if (HasJustTagged()) return "k_TAG_TOO_SOON";
    if (m_blockTap) return "k_TAG_IN_BLOCK";
    return StrikesTogether() || IsFree() ? nullptr : "k_TAG_HELD_UP";
}

/// Whether a joint strike with a partner is possible: the fighter can pay for it, has enough health, and is close to
/// the opponent.
bool Hands::HasChanceForTwo() const
{
    constexpr float wornOut = 0.4f, reach = 0.25f;
    if (!CanCallPartner() || !IsFree()) return false;
    const ControlsScript &fighter = Fighter(), &opponent = *fighter.opControlsScript;
    const Ptr<MoveMapBase> moves = fighter.GetMyMoveMap();
    return IsOpen(fighter) && IsOpen(opponent) && !opponent.isBlocking && fighter.normalizedDistance <= reach &&
           fighter.m_healthManager->FactorHealth() > wornOut && moves && moves->CardForTwo();
}

void Hands::CallPartner(int index)
{
    const Ptr<TagTeam>& team = TagManager::Current().TeamOf(m_player);
    if (!team || !team->CanComeIn(index)) return;
    if (const char* reason = WhyNobodyComes()) {
        if (*reason && KRN::IsLocal(m_player)) NoticeEvents::Show(m_player, reason);
        return;
    }
    ControlsScript& fighter = Fighter();
    const bool isStriking = fighter.currentMove && ControlsScript::IsT2TAttack(*fighter.currentMove);
    if (StrikesTogether() || isStriking) {
        fighter.KillCurrentMove(false);
        fighter.storedMove = nullptr;
    }
    if (StrikesTogether()) FreeFromStun(fighter);
    team->m_playerToBeTaggedIn = index;
    m_press = eButton::TAG;
}

void Hands::CountTag()
{
    ++m_TagCount;
    m_stayingSeconds = partnerStays;
}

void Hands::BeginTag()
{
    if (OfOther(m_player).IsTagging()) return;
    m_tagStage = TagStage::InputGiven;
    if (CallBackManager* side = Fighter().m_callBackMgr.Get()) m_player == 1 ? side->OnTagPlayer() : side->OnTagAI();
}

void Hands::CallForHelp(int index) const
{
    if (KRN::IsInSpecial()) return;
    AADetails* ready = AssistAbilityManager::FirstReady(m_player == 1);
    if (index >= 0)
        AssistAbilityManager::ActivateAA(index, m_player == 1);
    else if (ready)
        AssistAbilityManager::ActivateAA(*ready);
}

// --- Allowed actions

/// Whether the person who controls this fighter can't act: before the bell, while partners change places, and while an
/// ability forces one of the fighters to taunt or attack. Never true for a fighter whom the computer controls.
bool Hands::AreBound() const
{
    if (!KRN::IsPerson(m_player)) return false;
    const LevelManager* level = KRN::MyLevelManager.Get();
    if (level && !level->HasLetPlayersBegin()) return true;
    return std::ranges::any_of(KRN::fight.hands, [](const Hands& each) {
        const ControlsScript* fighter = KRN::GetControlsScript(each.m_player);
        return each.IsChangingPlaces() || each.MustAttack() || (fighter && fighter->MustTaunt());
    });
}

/// Whether the side may do this now. Lessons can forbid it, too, but only to this device's player.
bool Hands::May(Deed deed) const { return !AreBound() && !(KRN::IsLocal(m_player) && TaughtFight::Forbids(deed)); }

bool Hands::MayBeginSpecial() const
{
    if (!May(Deed::Special) || !IsFree()) return false;
    const Ptr<MoveInfo>& move = Fighter().currentMove;
    return !move || IsShort(*move) || KRN::SecondsOf(move->totalFrames - move->currentFrame) <= INPUT_BUFFER_TIME;
}

void Hands::ResetBufferedInput()
{
    m_BufferedInput = eButton::MAX;
    m_fInputBufferTime = 0.0f;
    m_moveAtPress = nullptr;
}
