#include "fight/hud/notices/FightTips.h"

#include "core/input/DeviceInUse.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/data/Preferences.h"
#include "engine/data/Texts.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "fight/abilities/assist/AADetails.h"
#include "fight/abilities/assist/AssistAbilityManager.h"
#include "fight/cards/Card.h"
#include "fight/cards/Deck.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/events/NoticeEvents.h"
#include "fight/events/SpecialEvents.h"
#include "fight/flow/AutoPlay.h"
#include "fight/flow/TaughtFight.h"
#include "fight/flow/TutorialManager.h"
#include "fight/hands/Hands.h"
#include "fight/hands/Presses.h"
#include "fight/hud/PanelGameSpecial.h"
#include "fight/hud/buttons/FightButtonHint.h"
#include "fight/hud/manager/PanelGameManagerObject.h"
#include "fight/kinds/eButton.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/teams/ManagerPower.h"
#include "fight/teams/TagPlayer.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"

namespace {

using Tip = FightTips::Tip;

constexpr int lessons = 3; // after this many times the player knows the tip
constexpr int lessonsInTurns = 2;
constexpr float shortest = 2.0f, toBeRead = 4.0f; // seconds for which a tip is shown
// In percent of the longest distance.
// the reach of a special's grip; from farther away the fighter must run in first
constexpr int gripReach = Hands::DISTANCE_SWIPE_FAR_MAX;

/// Whether the tip explains that the signature button has another special than before.
bool TellsOfTurn(Tip tip) { return tip == Tip::Turns || tip == Tip::Begins; }

std::string KeyOf(Tip tip) { return "FightTip" + EnumText(tip); }
bool IsNew(Tip tip) { return Preferences::GetInt(KeyOf(tip)) < (TellsOfTurn(tip) ? lessonsInTurns : lessons); }
void Learn(Tip tip) { Preferences::SetInt(KeyOf(tip), Preferences::GetInt(KeyOf(tip)) + 1); }

/// Whether the tip explains why a press had no effect, which must be shown at once.
bool AnswersPress(Tip tip)
{
    return IsOneOf(tip, {Tip::HeldUp, Tip::AfterBlock, Tip::Changing, Tip::Taunting, Tip::Unpaid, Tip::Dazed});
}

/// Whether the tip is about something that the player has just seen, with its name beside it, and can learn.
bool TellsOfFeat(Tip tip) { return tip == Tip::Parry || tip == Tip::Dodge; }
bool CannotWait(Tip tip) { return AnswersPress(tip) || TellsOfFeat(tip) || TellsOfTurn(tip); }

const MoveMapBase& OwnMoves() { return *KRN::GetLocalFighter()->GetMyMoveMap(); }
Ptr<Card> Signature() { return OwnMoves().GetCard(eButton::MOVE_2); }

/// The tip for the fighter's current action, if there is one.
Tip DoneBy(const ControlsScript& fighter)
{
    if (fighter.isBlocking) return Tip::Block;
    if (fighter.currentMove && fighter.currentMove->m_reversalType == eReversalResult::REVERSE) return Tip::Reverse;
    const Ptr<Card> card = fighter.currentMove ? fighter.GetCurrentCard() : nullptr;
    if (!card) return Tip::None;
    if (card->m_isTandemTagMove) return Tip::Together;
    if (IsSpecial(card->m_specialTier)) return Tip::Special;
    switch (card->m_type) {
    case eMoveType::TAP:
    case eMoveType::SWIPE:
        return Tip::Strike;
    case eMoveType::DASH_FOWARD:
    case eMoveType::DASH_FORWARD_FAR:
        return Tip::Run;
    default:
        return Tip::None;
    }
}

/// The text about ending the match once the opponent is weak; empty if the match doesn't end that way.
const char* TextOfEnd()
{
    const FightBase* fight = GameManager::CurrentFight();
    switch (fight ? fight->m_matchType : eMatchType::STANDARD) {
    case eMatchType::SUBMISSION:
        return "k_TIP_Hold";
    case eMatchType::LADDER:
    case eMatchType::EVENT_A:
    case eMatchType::EVENT_B:
    case eMatchType::EVENT_C:
        return "";
    default:
        return "k_TIP_Pin";
    }
}

/// The greatest affordable special that can end such a match: a hold, or one that leads to a pin. MAX if there is none.
eButton SpecialToEndWith()
{
    const bool isByHold = TextOfEnd() == std::string_view("k_TIP_Hold");
    for (const eButton special : specialButtons) {
        const Ptr<Card> card = OwnMoves().GetCard(special);
        const ControlsScript& fighter = *KRN::GetLocalFighter();
        if (card && card->m_isSubmission == isByHold && Presses::CanPay(fighter, special) &&
            !Presses::ForbiddenBy(fighter, special))
            return special;
    }
    return eButton::MAX;
}

std::string TextOf(Tip tip)
{
    switch (tip) {
    case Tip::WinWith:
        return Texts::Format("k_WIN_CONDITION_MOVE", Texts::Get(OwnMoves().GetCardToWinWith()->m_name));
    case Tip::Pin:
        return Texts::Get(DeviceInUse::Wording(TextOfEnd()));
    case Tip::Turns:
    case Tip::Begins:
        return Texts::Format("k_TIP_Turns", Texts::Get(Signature()->m_name));
    default:
        return Texts::Get(DeviceInUse::Wording("k_TIP_" + EnumText(tip)));
    }
}

/// A feature of this match that may be new to the player.
Tip FirstNews()
{
    const FightBase* fight = GameManager::CurrentFight();
    if (fight && fight->m_matchType == eMatchType::NoDQ && IsNew(Tip::Weapons)) return Tip::Weapons;
    return IsNew(Tip::Manager) && ManagerInFight() ? Tip::Manager : Tip::None;
}

/// For specials, points at the greatest one that the player can pay for.
FightDeed HintFor(Tip tip, int specials)
{
    switch (tip) {
    case Tip::Run:
        return FightDeed::DashForward;
    case Tip::Block:
    case Tip::Parry:
        return FightDeed::Block;
    case Tip::Dodge:
        return FightDeed::DashBackward;
    case Tip::Turns:
    case Tip::Begins:
        return FightDeed::Signature;
    case Tip::Assist:
        return FightDeed::Assist;
    case Tip::Together:
        return FightDeed::Tag;
    case Tip::AutoPlay:
        return FightDeed::AutoPlay;
    case Tip::CallManager:
        return FightDeed::Manager;
    case Tip::Special:
    case Tip::Finish:
        return specials > 2 ? FightDeed::Super : specials == 2 ? FightDeed::Signature : FightDeed::Special;
    default:
        return FightDeed::Tap;
    }
}

}

void FightTips::Describe(Fields& f)
{
    MEMBERS(f, box, labelTip, hint);
    SKIPPED(f, m_shown, m_done, m_seconds, m_news, m_reversal, m_reversalNotices, m_ignored, m_newsSeconds,
            m_signatures, m_turn, m_fight);
}

void FightTips::OnCreated()
{
    box->SetActive(false);
    m_reversal = eButton::MAX;
    m_news = FirstNews();
    m_fight.Add(SpecialEvents::OnSpecialFailedEvent, this, [this](int player, SpecialEvents::Failure failure) {
        constexpr Tip tips[] = {Tip::Missed, Tip::Blocked, Tip::Reversed, Tip::Interrupted};
        const bool wasDodged = failure == SpecialEvents::Failure::Missed && m_news == Tip::Dodge;
        if (!DeterminismMode::IsResimulating() && KRN::IsLocal(player) && !wasDodged)
            Hear(tips[static_cast<size_t>(failure)]);
    });
    m_fight.Add(NoticeEvents::OnUpdateActionEvent, this,
                [this](int, const auto&, float, std::string_view what) { HearNotice(what); });
    m_fight.Add(SpecialEvents::OnSpecialReversalEvent, this, [this](eButton button, float) { m_reversal = button; });
    m_fight.Add(SpecialEvents::OnSpecialIgnoredEvent, this, &FightTips::HearIgnored);
    m_fight.Add(AssistAbilityManager::OnAATriggered, this, [](const AADetails& helper, const auto&) {
        if (helper.IsPlayer() == KRN::IsLocal(1)) Learn(Tip::Assist);
    });
    m_fight.Add(ManagerPower::OnApplied, this, [] { Learn(Tip::CallManager); });
}

std::string FightTips::Explain(const std::string& game)
{
    const std::string seen = "FightTip" + game;
    const int times = Preferences::GetInt(seen);
    if (times >= lessons) return {};
    Preferences::SetInt(seen, times + 1);
    return "k_TIP_" + game;
}

bool FightTips::MayWait()
{
    return TutorialManager::teaches && GameManager::Mode() != eGameMode::TRAINING && !DeterminismMode::InLinkedMatch();
}

void FightTips::OnFrame()
{
    if (!KRN::p1ControlsScript || !KRN::p2ControlsScript) return Show(Tip::None);
    if (KRN::GetCPU(KRN::localPlayer)) return ShowAutoPlay();
    Count();
    m_reversalNotices.Follow(m_reversal != eButton::MAX, IsNew(Tip::Reverse));
    FollowSignature();
    ForgetNews();
    const bool isFirstLesson = TutorialManager::Tutorial() == eTutorial::GAMEPLAY_1 && !TutorialManager::TutorialEnd;
    // only one text at a time
    if (TutorialManager::IsAsking || isFirstLesson || KRN::isPaused()) return Show(Tip::None);
    if (m_reversal != eButton::MAX && IsNew(Tip::Reverse)) return Show(Tip::Reverse);
    m_seconds += Time::Delta();
    if (KRN::IsInSpecial()) { // the player is watching the special
        if (AnswersPress(m_news)) m_news = Tip::None;
        return Show(TellsOfFeat(m_news) && IsNew(m_news) ? m_news : Tip::None);
    }
    const Tip tip = Choose();
    const bool isUrgent = KRN::GetLocalFighter()->IsInPhysicalStun_Anim() || IsOver(m_shown) || tip == Tip::Block ||
                          tip == Tip::Together || CannotWait(tip) ||
                          IsOneOf(m_shown, {Tip::None, Tip::Reverse, Tip::AutoPlay});
    if (isUrgent || tip == m_shown || m_seconds >= shortest) Show(tip);
}

/// Shows the way back to a player who lets the computer fight.
void FightTips::ShowAutoPlay()
{
    const bool isHis = AutoPlay::IsPlayerBotActive(GameManager::Mode()) && !KRN::isPaused() && !KRN::IsInSpecial();
    Show(isHis ? Tip::AutoPlay : Tip::None);
}

void FightTips::Count()
{
    Tip done = DoneBy(*KRN::GetLocalFighter());
    if (done == std::exchange(m_done, done) || done == Tip::None) return;
    if (done == Tip::Special && (m_shown == Tip::Pin || m_shown == Tip::Finish)) done = m_shown;
    Learn(done);
}

/// A wrestler's signatures take turns. For beginners each match began with the first one, but later matches may not, so
/// a tip explains the change.
void FightTips::FollowSignature()
{
    const Ptr<Card> card = Signature();
    if (!card) return;
    const Deck::Cards all = OwnMoves().CurrentDeck()->GetExclusiveCardsForTire({}, eCardTier::SP_SIGNATURE);
    const eCharacterNames fighter = OwnMoves().CurrentPlayerConfig()->m_charDetail->m_IsActualChar;
    const auto [known, begins] = m_signatures.try_emplace(fighter, (all.empty() ? card : all.front())->m_name);
    if (m_turn != Tip::None && m_shown == m_turn && m_seconds >= (KRN::IsInSpecial() ? shortest : toBeRead)) {
        Learn(m_turn);
        known->second = card->m_name;
    }
    if (known->second == card->m_name)
        m_turn = Tip::None;
    else if (m_turn == Tip::None)
        m_turn = begins ? Tip::Begins : Tip::Turns;
}

/// Chooses the tip that explains why the press had no effect.
void FightTips::HearIgnored(eButton special)
{
    if (KRN::IsInSpecial() || TaughtFight::HidesSpecials(KRN::localPlayer) || TaughtFight::Forbids(special)) return;
    const ControlsScript& fighter = *KRN::GetLocalFighter();
    m_ignored = special;
    if (!Presses::CanPay(fighter, special))
        Hear(Tip::Unpaid);
    else if (Hands::IsAnybodyTagging())
        Hear(Tip::Changing);
    else if (fighter.gotBlockedStunTime > 0.0f)
        Hear(Tip::AfterBlock);
    else if (fighter.IsInPhysicalStun_Anim())
        Hear(Tip::Dazed);
    else if (fighter.stunTime > 0.0f)
        Hear(Tip::HeldUp);
    else if (const Ptr<Card> card = fighter.GetCurrentCard(); card && card->m_type == eMoveType::TAUNT)
        Hear(Tip::Taunting);
}

void FightTips::HearNotice(std::string_view what)
{
    if (DeterminismMode::IsResimulating()) return;
    if (what == "k_PARRY") Hear(Tip::Parry);
    if (what == "k_DODGE") Hear(Tip::Dodge);
}

void FightTips::Hear(Tip news)
{
    m_news = news;
    m_newsSeconds = 0.0f;
}

/// News must be shown soon, since they become outdated. Only features of the match can wait.
void FightTips::ForgetNews()
{
    if (m_news == Tip::Unpaid && Presses::CanPay(*KRN::GetLocalFighter(), m_ignored)) m_news = Tip::None;
    const bool isShown = m_shown == m_news,
               canWait = KRN::IsInSpecial() || IsOneOf(m_news, {Tip::Weapons, Tip::Manager});
    if (isShown || !canWait) m_newsSeconds += Time::Delta();
    if (m_news == Tip::None || m_newsSeconds < (AnswersPress(m_news) ? 2.5f : toBeRead)) return;
    if (isShown) Learn(m_news);
    m_news = Tip::None;
}

int FightTips::SpecialsToPay() const
{
    const auto* specials = Object().GetInParents<PanelGameSpecial>();
    return specials ? specials->GetSpecialCount() : 0;
}

bool FightTips::IsManagerReady() const
{
    const auto* specials = Object().GetInParents<PanelGameSpecial>();
    return specials && specials->objManager->IsReady();
}

static bool CanStrikeTogether()
{
    const Hands& hands = Hands::Of(KRN::localPlayer);
    return hands.StrikesTogether() && hands.CanCallPartner();
}
static bool CanBeHelped() { return AssistAbilityManager::FirstReady(KRN::IsLocal(1)) != nullptr; }

/// Whether the player has followed the tip, or can't follow it any more.
bool FightTips::IsOver(Tip tip) const
{
    switch (tip) {
    case Tip::Special:
        return SpecialsToPay() == 0;
    case Tip::Pin:
    case Tip::Finish:
        return SpecialsToPay() == 0 || !KRN::GetLocalFighter()->opControlsScript->CanBePinned();
    case Tip::Gather:
    case Tip::GatherForPin:
        return SpecialsToPay() > 0;
    case Tip::Unpaid:
        return m_news != Tip::Unpaid;
    case Tip::Together:
        return !CanStrikeTogether();
    case Tip::Assist:
        return !CanBeHelped();
    case Tip::CallManager:
        return !IsManagerReady();
    default:
        return false;
    }
}

/// The most important tip comes first. With mouse or touch, the gesture for a strike makes the fighter run in from
/// farther away.
FightTips::Tip FightTips::Choose() const
{
    const ControlsScript &fighter = *KRN::GetLocalFighter(), &opponent = *fighter.opControlsScript;
    const bool canPay = SpecialsToPay() > 0;
    const int distance = fighter.DistancePercent();
    const bool isNear = distance <= Hands::DISTANCE_STRIKE, canGrip = distance <= gripReach;
    const bool isWeak = opponent.CanBePinned();
    if (fighter.IsInCharge()) return Tip::None; // releasing the charge strikes
    if (fighter.IsInPhysicalStun_Anim())             // the fighter ignores all presses
        return AnswersPress(m_news) && IsNew(m_news) ? m_news : Tip::None;
    // shown each time, since another special would lose the match
    if (isWeak && OwnMoves().GetCardToWinWith()) return Tip::WinWith;
    if (AnswersPress(m_news) && IsNew(m_news)) return m_news;
    if (m_turn != Tip::None && IsNew(m_turn)) return m_turn;
    if (TellsOfFeat(m_news) && IsNew(m_news)) return m_news;
    if (CanStrikeTogether() && IsNew(Tip::Together)) return Tip::Together;
    const bool wins = opponent.IsNearlyOut() && TextOfEnd() == std::string_view("k_TIP_Pin");
    if (wins && IsNew(Tip::Finish)) return !canPay ? Tip::Gather : canGrip ? Tip::Finish : Tip::Run;
    const bool mayEnd = isWeak && *TextOfEnd() && IsNew(Tip::Pin);
    if (mayEnd && canPay && SpecialToEndWith() != eButton::MAX) return canGrip ? Tip::Pin : Tip::Run;
    if (m_news != Tip::None && IsNew(m_news)) return m_news;
    if (mayEnd) return Tip::GatherForPin;
    if (IsNew(Tip::CallManager) && IsManagerReady()) return Tip::CallManager;
    if (IsNew(Tip::Assist) && CanBeHelped()) return Tip::Assist;
    const Tip usual = isNear ? Tip::Strike : Tip::Run;
    if (IsNew(usual)) return usual;
    if (isNear && DoneBy(opponent) == Tip::Strike && IsNew(Tip::Block)) return Tip::Block;
    return canPay && canGrip && IsNew(Tip::Special) ? Tip::Special : Tip::None;
}

/// Called in each frame, since the fighter, the device and the affordable specials can change while the tip is shown.
void FightTips::Point(Tip tip)
{
    labelTip->SetText(TextOf(tip));
    const bool asksForNothing = AnswersPress(tip) || IsOneOf(tip, {Tip::Missed, Tip::Blocked, Tip::Reversed,
                                                                   Tip::Interrupted, Tip::Weapons, Tip::Manager});
    hint->Object().SetActive(DeviceInUse::HasButtons() && !asksForNothing);
    if (tip == Tip::Reverse)
        hint->SetSpecial(m_reversal);
    else if (tip == Tip::Pin)
        hint->SetSpecial(SpecialToEndWith());
    else if (tip == Tip::WinWith)
        hint->SetSpecial(OwnMoves().GetSpecialForCard(OwnMoves().GetCardToWinWith()));
    else
        hint->SetDeed(HintFor(tip, SpecialsToPay()));
}

void FightTips::Show(Tip tip)
{
    if (tip != Tip::None) Point(tip);
    if (tip == m_shown) return;
    m_shown = tip;
    m_seconds = 0.0f;
    box->SetActive(tip != Tip::None);
}
