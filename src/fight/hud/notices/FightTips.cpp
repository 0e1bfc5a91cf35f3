#include "fight/hud/notices/FightTips.h"

#include "core/input/DeviceInUse.h"
#include "determinism/run/DeterminismMode.h"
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
#include "fight/flow/Reversals.h"
#include "fight/flow/SpecialAdvice.h"
#include "fight/flow/TaughtFight.h"
#include "fight/flow/TutorialManager.h"
#include "fight/hands/Hands.h"
#include "fight/hands/Presses.h"
#include "fight/hud/PanelGameSpecial.h"
#include "fight/hud/buttons/FightButtonHint.h"
#include "fight/hud/manager/PanelGameManagerObject.h"
#include "fight/kinds/eButton.h"
#include "fight/kinds/eRefusal.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/teams/ManagerPower.h"
#include "fight/teams/TagPlayer.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

/// The properties of a tip.
struct FightTips::Row
{
    /// What the tip is about. This decides how soon it must be shown, and whether a key stands beside it.
    enum class Topic
    {
        Help,    // what the player can do for their fighter at the moment
        Press,   // why a press had no effect
        Feat,    // an action that the player has just seen and can learn; shown as soon as the player can try it
        Turn,    // the signature's button now has another special than before
        Failure, // why a special has failed
        Feature  // something new in this match, which can wait until the player has time
    };

    Topic topic = Topic::Help;
    FightDeed deed = FightDeed::Tap; // the action whose key is shown beside the tip
    // returns the special whose key is shown instead of an action's; null: none
    eButton (*special)(const FightTips&) = nullptr;
    // returns whether the player has followed the tip or no longer can; null: the tip is never over
    bool (*isOver)(const FightTips&) = nullptr;
    bool isUrgent = false;           // the tip replaces any other tip at once
    std::string (*text)() = nullptr; // returns the tip's text; null: the text whose key is "k_TIP_" and the tip's name

    bool CannotWait() const
    {
        return isUrgent || topic == Topic::Press || topic == Topic::Feat || topic == Topic::Turn;
    }
    bool HasKey() const { return topic == Topic::Help || topic == Topic::Feat || topic == Topic::Turn; }
    static const Row& Of(Tip tip);
};

namespace {

using Tip = FightTips::Tip;
using Topic = FightTips::Row::Topic;

constexpr int lessons = 3; // number of times that the player must see a tip to know it
constexpr int lessonsInTurns = 2;
// seconds until another tip may replace a tip; seconds until a tip counts as read
constexpr float shortest = 2.0f, toBeRead = 4.0f;
// The reach of a special's grip, in percent of the longest distance. From farther away the fighter must run in first.
constexpr int gripReach = Hands::DISTANCE_SWIPE_FAR_MAX;

bool IsAbout(Tip tip, Topic topic) { return FightTips::Row::Of(tip).topic == topic; }

std::string KeyOf(Tip tip) { return "FightTip" + EnumText(tip); }
bool IsNew(Tip tip) { return Preferences::GetInt(KeyOf(tip)) < (IsAbout(tip, Topic::Turn) ? lessonsInTurns : lessons); }
void CountShownTip(Tip tip) { Preferences::SetInt(KeyOf(tip), Preferences::GetInt(KeyOf(tip)) + 1); }

const MoveMapBase& OwnMoves() { return *KRN::GetLocalFighter()->GetMyMoveMap(); }
Ptr<Card> Signature() { return OwnMoves().GetCard(eButton::MOVE_2); }

/// The tip for the fighter's current action, if there is one.
Tip DoneBy(const ControlsScript& fighter)
{
    if (fighter.isBlocking) return Tip::Block;
    if (fighter.currentMove && fighter.currentMove->m_reversalType == eReversalResult::REACTION_REVERSE)
        return Tip::Reverse;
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

bool AsksForSpecial(Tip tip)
{
    return tip == Tip::Special || tip == Tip::Pin || tip == Tip::Finish || tip == Tip::WinWith;
}

/// Whether a special that the player presses now begins. While the opponent strikes, the next blow would end the press.
bool BeginsSpecial()
{
    const ControlsScript& fighter = *KRN::GetLocalFighter();
    return Hands::Of(KRN::localPlayer).MayBeginSpecial() && DoneBy(*fighter.opControlsScript) != Tip::Strike &&
           (fighter.stun.stunTime <= 0.0f || fighter.stun.comboEndStunTime > 0.0f);
}

eMatchType KindOfMatch() { return FightBase::MatchTypeOf(GameManager::CurrentFight()); }
bool EndsByPin() { return FightBase::HasPins(KindOfMatch()); }
bool EndsByHold() { return KindOfMatch() == eMatchType::SUBMISSION; }

using Advice = SpecialAdvice::What;
Advice AdviceAboutSpecials() { return SpecialAdvice::AdviceFor(*KRN::GetLocalFighter()).what; }
bool IsOpponentWeak() { return KRN::GetLocalFighter()->opControlsScript->CanBePinned(); }

bool CanStrikeTogether()
{
    const Hands& hands = Hands::Of(KRN::localPlayer);
    return hands.StrikesTogether() && hands.CanCallPartner();
}
bool CanBeHelped() { return AssistAbilityManager::FirstReady(KRN::IsLocal(1)) != nullptr; }

/// Whether the opponent could strike soon, so that the player can try to parry or dodge the blow.
bool IsBlowPossible()
{
    const ControlsScript& opponent = *KRN::GetLocalFighter()->opControlsScript;
    return opponent.currentSubState != SubStates::Stunned && !opponent.stun.IsInPhysicalStun_Anim();
}

/// The key of the text that says how this member helps from outside.
const char* KindOf(const AADetails& helper)
{
    using enum AssistAbility::eCategory;
    const AssistAbility::eCategory kind = helper.AAList.front().m_Category;
    return kind == Heal ? "k_HELP_HEAL" : kind == Defense ? "k_HELP_SHIELD" : "k_HELP_HIT";
}

/// A feature of this match that may be new to the player.
Tip FirstNews()
{
    if (KindOfMatch() == eMatchType::NoDQ && IsNew(Tip::Weapons)) return Tip::Weapons;
    if (FightBase::GetFightLadder(KindOfMatch()) && IsNew(Tip::Climb)) return Tip::Climb;
    return IsNew(Tip::Manager) && ManagerInFight() ? Tip::Manager : Tip::None;
}

}

const FightTips::Row& FightTips::Row::Of(Tip tip)
{
    using Tips = const FightTips&;
    constexpr auto always = [](Tips) { return true; };
    constexpr auto best = [](Tips) { return SpecialAdvice::AdviceFor(*KRN::GetLocalFighter()).special; };
    constexpr auto bestToEnd = [](Tips) { return SpecialAdvice::ToEndMatch(*KRN::GetLocalFighter()).special; };
    constexpr auto canPay = [](Tips) { return AdviceAboutSpecials() != Advice::Gather; };
    constexpr auto isLate = [](Tips) { return AdviceAboutSpecials() != Advice::Begin; };
    constexpr auto needsNoWait = [](Tips) { return AdviceAboutSpecials() != Advice::Wait; };
    constexpr auto cantWin = [](Tips) { return AdviceAboutSpecials() != Advice::Begin || !IsOpponentWeak(); };
    constexpr auto cantEnd = [](Tips) {
        return SpecialAdvice::ToEndMatch(*KRN::GetLocalFighter()).what != Advice::Begin || !IsOpponentWeak();
    };
    constexpr auto isClose = [](Tips) { return KRN::GetLocalFighter()->DistancePercent() <= Hands::DISTANCE_STRIKE; };
    constexpr auto toWin = [] {
        return Texts::Format("k_WIN_CONDITION_MOVE", Texts::Get(OwnMoves().GetCardToWinWith()->m_name));
    };
    constexpr auto toGather = [] { return Texts::Get(EndsByHold() ? "k_TIP_GatherForHold" : "k_TIP_GatherForPin"); };
    constexpr auto toEnd = [] {
        return Texts::Get(DeviceInUse::TextForDevice(EndsByHold() ? "k_TIP_Hold" : "k_TIP_Pin"));
    };
    constexpr auto ofHelp = [] {
        const AADetails* helper = AssistAbilityManager::FirstReady(KRN::IsLocal(1));
        return helper ? Texts::Format(DeviceInUse::TextForDevice("k_TIP_Assist"),
                                      helper->TagPlayerRef->m_charDetail->NameDisplay(), Texts::Get(KindOf(*helper)))
                      : std::string();
    };
    constexpr auto ofTurn = [] { return Texts::Format("k_TIP_Turns", Texts::Get(Signature()->m_name)); };

    static const auto& rows = *new std::map<Tip, Row>{
        {Tip::None, {.isOver = always}},
        {Tip::Run, {.deed = FightDeed::DashForward, .isOver = isClose}},
        {Tip::Strike, {}},
        {Tip::Block, {.deed = FightDeed::Block, .isUrgent = true}},
        {Tip::Special, {.special = best, .isOver = isLate}},
        {Tip::Pin, {.special = bestToEnd, .isOver = cantEnd, .text = toEnd}},
        {Tip::Wait, {.special = best, .isOver = needsNoWait}},
        {Tip::GatherForPin, {.isOver = canPay, .text = toGather}},
        {Tip::Gather, {.isOver = canPay}},
        {Tip::Finish, {.special = best, .isOver = cantWin}},
        {Tip::WinWith,
         {.special = [](Tips) { return OwnMoves().GetSpecialForCard(OwnMoves().GetCardToWinWith()); }, .text = toWin}},
        {Tip::Reverse, {.special = [](Tips tips) { return tips.m_reversal; }, .isOver = always}},
        {Tip::Together,
         {.deed = FightDeed::Tag, .isOver = [](Tips) { return !CanStrikeTogether(); }, .isUrgent = true}},
        {Tip::Assist, {.deed = FightDeed::Assist, .isOver = [](Tips) { return !CanBeHelped(); }, .text = ofHelp}},
        {Tip::CallManager, {.deed = FightDeed::Manager, .isOver = [](Tips tips) { return !tips.IsManagerReady(); }}},
        {Tip::AutoPlay, {.deed = FightDeed::AutoPlay, .isOver = always}},
        {Tip::Turns, {.topic = Topic::Turn, .deed = FightDeed::Signature, .text = ofTurn}},
        {Tip::Begins, {.topic = Topic::Turn, .deed = FightDeed::Signature, .text = ofTurn}},
        {Tip::Parry, {.topic = Topic::Feat, .deed = FightDeed::Block}},
        {Tip::Dodge, {.topic = Topic::Feat, .deed = FightDeed::DashBackward}},
        {Tip::Missed, {.topic = Topic::Failure}},
        {Tip::Blocked, {.topic = Topic::Failure}},
        {Tip::Reversed, {.topic = Topic::Failure}},
        {Tip::Interrupted, {.topic = Topic::Failure}},
        {Tip::Unpaid, {.topic = Topic::Press, .isOver = [](Tips tips) { return tips.m_news != Tip::Unpaid; }}},
        {Tip::HeldUp, {.topic = Topic::Press, .isOver = [](Tips tips) { return tips.m_news != Tip::HeldUp; }}},
        {Tip::AfterBlock, {.topic = Topic::Press}},
        {Tip::Changing, {.topic = Topic::Press}},
        {Tip::Taunting, {.topic = Topic::Press}},
        {Tip::Dazed, {.topic = Topic::Press}},
        {Tip::InDanger, {.topic = Topic::Feature}},
        {Tip::LastChance, {.topic = Topic::Feature}},
        {Tip::Weapons, {.topic = Topic::Feature}},
        {Tip::Climb, {.topic = Topic::Feature}},
        {Tip::Manager, {.topic = Topic::Feature}}};
    return rows.at(tip);
}

void FightTips::Describe(Fields& f)
{
    MEMBERS(f, box, labelTip, hint);
    SKIPPED(f, m_shown, m_done, m_seconds, m_news, m_reversal, m_reversalNotices, m_ignored, m_newsSeconds, m_untilWait,
            m_signatures, m_turn, m_danger, m_fight);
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
            SetNews(tips[static_cast<size_t>(failure)]);
    });
    m_fight.Add(NoticeEvents::OnUpdateActionEvent, this,
                [this](int, const auto&, float, std::string_view what) { OnNotice(what); });
    m_fight.Add(SpecialEvents::OnSpecialReversalEvent, this, [this](eButton button, float) { m_reversal = button; });
    m_fight.Add(SpecialEvents::OnPressLostEvent, this, &FightTips::OnPressLost);
    m_fight.Add(AssistAbilityManager::OnAATriggered, this, [](const AADetails& helper, const auto&) {
        if (helper.IsPlayer() == KRN::IsLocal(1)) CountShownTip(Tip::Assist);
    });
    m_fight.Add(ManagerPower::OnApplied, this, [] { CountShownTip(Tip::CallManager); });
}

std::string FightTips::Explain(const std::string& game)
{
    return CountShowing(game, lessons) ? "k_TIP_" + game : std::string();
}

bool FightTips::CountShowing(const std::string& what, int times)
{
    const std::string key = "FightTip" + what;
    const int told = Preferences::GetInt(key);
    if (told < times) Preferences::SetInt(key, told + 1);
    return told < times;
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
    m_reversalNotices.ShowIfDue(m_reversal != eButton::MAX, IsNew(Tip::Reverse));
    ExplainSignature();
    ForgetNews();
    const bool isFirstLesson = TutorialManager::Tutorial() == eTutorial::GAMEPLAY_1 && !TutorialManager::TutorialEnd;
    // no tip while another text is shown
    if (TutorialManager::IsAsking || isFirstLesson || KRN::isPaused()) return Show(Tip::None);
    ExplainDanger();
    if (m_reversal != eButton::MAX && IsNew(Tip::Reverse)) return Show(Tip::Reverse);
    m_seconds += Time::Delta();
    constexpr float aMoment = 0.5f;
    m_untilWait = AsksForSpecial(m_shown) ? toBeRead : m_untilWait - Time::Delta();
    if (KRN::IsInSpecial()) { // the player is watching, and can follow no tip
        const bool isOld = IsAbout(m_news, Topic::Failure) && m_newsSeconds > aMoment; // about the special before
        if (IsAbout(m_news, Topic::Press) || isOld) m_news = Tip::None;
        return Show(Tip::None);
    }
    const Tip chosen = Choose(), tip = IsTimely(chosen) ? chosen : Tip::None;
    const Row& shown = Row::Of(m_shown);
    const bool isUrgent = KRN::GetLocalFighter()->stun.IsInPhysicalStun_Anim() || !IsTimely(m_shown) ||
                          (shown.isOver && shown.isOver(*this)) || Row::Of(tip).CannotWait();
    if (isUrgent || tip == m_shown || m_seconds >= shortest) Show(tip);
}

/// Tells a player who lets the computer fight how to take over again.
void FightTips::ShowAutoPlay()
{
    const bool isAutomatic =
        AutoPlay::IsPlayerBotActive(GameManager::Mode()) && !KRN::isPaused() && !KRN::IsInSpecial();
    Show(isAutomatic ? Tip::AutoPlay : Tip::None);
}

void FightTips::Count()
{
    Tip done = DoneBy(*KRN::GetLocalFighter());
    if (done == std::exchange(m_done, done) || done == Tip::None) return;
    if (done == Tip::Special && (m_shown == Tip::Pin || m_shown == Tip::Finish)) done = m_shown;
    CountShownTip(done);
}

/// A wrestler's signatures take turns. A beginner's match always begins with the first signature, but a later match may
/// begin with another one, so a tip explains the change.
void FightTips::ExplainSignature()
{
    const Ptr<Card> card = Signature();
    if (!card) return;
    const Deck::Cards all = OwnMoves().CurrentDeck()->GetExclusiveCardsForTire({}, eCardTier::SP_SIGNATURE);
    const eCharacterNames fighter = OwnMoves().CurrentPlayerConfig()->m_charDetail->m_IsActualChar;
    const auto [known, begins] = m_signatures.try_emplace(fighter, (all.empty() ? card : all.front())->m_name);
    if (m_turn != Tip::None && m_shown == m_turn && m_seconds >= (KRN::IsInSpecial() ? shortest : toBeRead)) {
        CountShownTip(m_turn);
        known->second = card->m_name;
    }
    if (known->second == card->m_name)
        m_turn = Tip::None;
    else if (m_turn == Tip::None)
        m_turn = begins ? Tip::Begins : Tip::Turns;
}

/// Explains the warning that appears beside the health of a fighter who can be pinned.
void FightTips::ExplainDanger()
{
    const ControlsScript& fighter = *KRN::GetLocalFighter();
    const Tip danger = !EndsByPin() || !fighter.CanBePinned() ? Tip::None
                       : fighter.HasLastChance()              ? Tip::LastChance
                                                              : Tip::InDanger;
    if (std::exchange(m_danger, danger) != danger && danger != Tip::None && IsNew(danger)) SetNews(danger);
}

/// Chooses the tip that explains why the press had no effect. Strikes need none, since they can be repeated at once.
void FightTips::OnPressLost(eButton button, eRefusal why)
{
    m_reversalNotices.OnPressLost(button, why);
    const bool isGreat = IsSpecial(button) || button == eButton::CHARGE;
    if (!isGreat || KRN::IsInSpecial() || TaughtFight::HidesSpecials(KRN::localPlayer)) return;
    using enum eRefusal;
    constexpr std::pair<eRefusal, Tip> tips[] = {{UNPAID, Tip::Unpaid},          {CHANGING, Tip::Changing},
                                                 {AFTER_BLOCK, Tip::AfterBlock}, {DAZED, Tip::Dazed},
                                                 {BEING_HIT, Tip::HeldUp},       {TAUNTING, Tip::Taunting}};
    m_ignored = button;
    if (const auto* tip = std::ranges::find(tips, why, &std::pair<eRefusal, Tip>::first); tip != std::end(tips))
        SetNews(tip->second);
}

void FightTips::OnNotice(std::string_view what)
{
    if (DeterminismMode::IsResimulating()) return;
    if (what == "k_PARRY") SetNews(Tip::Parry);
    if (what == "k_DODGE") SetNews(Tip::Dodge);
}

void FightTips::SetNews(Tip news)
{
    // a tip that is heard again goes on, so that it counts as read however often the player presses
    if (std::exchange(m_news, news) != news) m_newsSeconds = 0.0f;
}

/// Drops the tip about what has just happened once it has been read or is outdated. Only tips about features of the
/// match, and about parries and dodges, can wait for a better moment.
void FightTips::ForgetNews()
{
    constexpr float toBeSeen = 1.2f; // between two blows, the player is free for a moment, too
    const bool isOutdated = (m_news == Tip::Unpaid && Presses::CanPay(*KRN::GetLocalFighter(), m_ignored)) ||
                            (m_news == Tip::HeldUp && m_newsSeconds >= toBeSeen && BeginsSpecial());
    const bool isShown = m_shown == m_news;
    const bool canWait = KRN::IsInSpecial() || IsAbout(m_news, Topic::Feature) || IsAbout(m_news, Topic::Feat);
    if (isShown || !canWait) m_newsSeconds += Time::Delta();
    const bool isRead = m_newsSeconds >= (IsAbout(m_news, Topic::Press) ? 2.5f : toBeRead);
    if (m_news == Tip::None || (!isRead && !isOutdated)) return;
    if (isShown) CountShownTip(m_news);
    m_news = Tip::None;
}

bool FightTips::IsManagerReady() const
{
    const auto* specials = Object().GetInParents<PanelGameSpecial>();
    return specials && specials->objManager->IsReady();
}

/// The tip for a player who could win with a special: to begin it (`begin`), or to gather energy or wait before that.
static FightTips::Tip ForSpecial(SpecialAdvice::What advice, FightTips::Tip begin, FightTips::Tip gather, bool canGrip)
{
    if (advice == Advice::Gather) return gather;
    return advice == Advice::Wait ? Tip::Wait : canGrip ? begin : Tip::Run;
}

/// Returns the most important tip for the moment. If the opponent is too far away for the move that it is about,
/// returns the tip to run in instead. With mouse or touch, the same gesture first runs in and then strikes.
FightTips::Tip FightTips::Choose() const
{
    const ControlsScript &fighter = *KRN::GetLocalFighter(), &opponent = *fighter.opControlsScript;
    const Advice special = AdviceAboutSpecials(), last = SpecialAdvice::ToEndMatch(fighter).what;
    const int distance = fighter.DistancePercent();
    const bool isNear = distance <= Hands::DISTANCE_STRIKE, canGrip = distance <= gripReach;
    const bool isWeak = opponent.CanBePinned();
    // no tip during a charge: the player only has to release the button to strike
    if (fighter.IsInCharge()) return Tip::None;
    if (fighter.stun.IsInPhysicalStun_Anim()) // no tip, since the fighter ignores all presses
        return IsAbout(m_news, Topic::Press) && IsNew(m_news) ? m_news : Tip::None;
    // This fight must be won with a certain special: if the player ends it with another one, it is lost. So this tip is
    // shown each time that the opponent can be pinned, not only while it is new.
    if (const Ptr<Card> needed = isWeak ? OwnMoves().GetCardToWinWith() : nullptr)
        return Reversals::CouldReverse(opponent, needed) ? Tip::Wait : Tip::WinWith;
    if (IsAbout(m_news, Topic::Press) && IsNew(m_news)) return m_news;
    if (m_turn != Tip::None && IsNew(m_turn)) return m_turn;
    const bool isFeat = IsAbout(m_news, Topic::Feat) && IsNew(m_news);
    if (isFeat && (m_shown == m_news || IsBlowPossible())) return m_news;
    if (CanStrikeTogether() && IsNew(Tip::Together)) return Tip::Together;
    const bool wins = opponent.IsNearlyOut() && EndsByPin();
    if (wins && IsNew(Tip::Finish)) return ForSpecial(special, Tip::Finish, Tip::Gather, canGrip);
    const bool mayEnd = isWeak && (EndsByPin() || EndsByHold()) && IsNew(Tip::Pin);
    if (mayEnd && last != Advice::Gather) return ForSpecial(last, Tip::Pin, Tip::GatherForPin, canGrip);
    if (m_news != Tip::None && IsNew(m_news) && !isFeat) return m_news;
    if (mayEnd) return Tip::GatherForPin;
    if (IsNew(Tip::CallManager) && IsManagerReady()) return Tip::CallManager;
    if (IsNew(Tip::Assist) && CanBeHelped()) return Tip::Assist;
    const Tip usual = isNear ? Tip::Strike : Tip::Run;
    if (IsNew(usual)) return usual;
    if (isNear && DoneBy(opponent) == Tip::Strike && IsNew(Tip::Block)) return Tip::Block;
    return special == Advice::Begin && canGrip && IsNew(Tip::Special) ? Tip::Special : Tip::None;
}

/// Whether the player can follow the tip now. The tip to wait doesn't contradict one that has just asked for a special.
bool FightTips::IsTimely(Tip tip) const
{
    return tip == Tip::Wait ? m_untilWait <= 0.0f : !AsksForSpecial(tip) || BeginsSpecial();
}

/// Shows the tip's text and key. Called in each frame, since the fighter, the device and the affordable specials can
/// change while the tip is shown.
void FightTips::UpdateTip(Tip tip)
{
    const Row& row = Row::Of(tip);
    labelTip->SetText(row.text ? row.text() : Texts::Get(DeviceInUse::TextForDevice("k_TIP_" + EnumText(tip))));
    hint->Object().SetActive(DeviceInUse::HasButtons() && row.HasKey());
    row.special ? hint->SetSpecial(row.special(*this)) : hint->SetDeed(row.deed);
    // in units: the middle of the text, the gap before it, and the key's leftmost place in the box
    constexpr float middle = 38.0f, gap = 24.0f, leftmost = -264.0f;
    const float textBegins = middle - 0.5f * labelTip->PrintedSize().x;
    hint->Object().SetLocalX(std::max(textBegins - gap - 0.5f * hint->Width(), leftmost));
}

void FightTips::Show(Tip tip)
{
    if (tip != Tip::None) UpdateTip(tip);
    if (tip == m_shown) return;
    m_shown = tip;
    m_seconds = 0.0f;
    box->SetActive(tip != Tip::None);
}
