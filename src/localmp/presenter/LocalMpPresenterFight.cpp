/*
 * Runs a match that the host computes and the joiner's device displays, with the joiner as player
 * 2. On the host, each unpaused fixed step sends a snapshot, while event handlers and OnFrame send
 * banners, damage numbers, quick-time events and available cards. On the joiner's device,
 * m_applier moves the fighters through the puppeteer hook, and the player's decisions arrive in
 * Send, which turns them into presses or verdicts. The host makes decisions of player 2 from
 * these. Both sides keep the number of the current quick-time event in m_eventId, so that a late
 * verdict isn't applied to the next event.
 */
#include "localmp/presenter/LocalMpPresenterFight.h"

#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/abilities/Talents.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/ArenaEvents.h"
#include "fight/events/NoticeEvents.h"
#include "fight/events/SpecialEvents.h"
#include "fight/flow/CallBackManager.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/texts/GameNames.h"
#include "localmp/lockstep/LocalMpJumbotronSync.h"
#include "localmp/lockstep/LocalMpLockstepQte.h"
#include "localmp/lockstep/LocalMpLockstepSpecials.h"
#include "localmp/session/LocalMpQaSwitches.h"
#include "localmp/session/LocalMpSessionService.h"
#include "ui/framework/UIManager.h"

#include <algorithm>
#include <cmath>

using namespace LocalMpProtocol;
using Type = QuickTimeEvents::EventType;
using Verdict = QuickTimeEvents::EventResult;
using Wish = Hands::Wish;

// walking has no card and no button of its own, so it is sent as this button
static constexpr eButton walk = eButton::DUMMY_1;
// The bits of m_heldMask: a joiner who blocks and charges at once has the mask 1 | 2 = 3. The mask
// is sent as it is in the heartbeat, so both devices must give the bits the same meaning.
static constexpr int heldBlock = 1, heldCharge = 2;

void LocalMpPresenterFight::Begin(LocalMpSessionService& session)
{
    auto& fight = SceneObject::Create("LocalMpPresenterFight").Add<LocalMpPresenterFight>();
    fight.m_session = &session;
    // This replaces the whole list, so it must come before BeginAsHost and BeginAsJoiner, which
    // append their own handlers to it.
    fight.m_hears = LocalMpJumbotronSync::Bind(session);
    // These counters are static and would otherwise keep their values from the match before.
    Steps = StepsWithoutPress = 0;
    QuickTimeEvents::IsShownByOthers = true;
    LocalMpLockstepQte::ResetForMatch();
    LocalMpLockstepSpecials::LeftCardFramesP1 = LocalMpLockstepSpecials::LeftCardFramesP2 = 0;
    session.IsHost() ? fight.BeginAsHost() : fight.BeginAsJoiner();
}

void LocalMpPresenterFight::Describe(Fields& f)
{
    SKIPPED(f, m_session, m_hears, m_reversals, m_heldMask, m_hasToldMoment, m_sender, m_toldEvent, m_eventId,
            m_lostEventId, m_barSteps, m_toldCards, m_applier, m_latest, m_presses, m_resendsLeft, m_nextResendAt,
            m_nextHeartbeatAt);
}

void LocalMpPresenterFight::OnDestroyed()
{
    // Many of these handlers use this object, as do the puppeteer and the exchange that the
    // joiner's device has set. None of them may be called once the object is gone.
    m_hears.clear();
    QuickTimeEvents::IsShownByOthers = false;
    KRN::fight.puppeteer = nullptr;
    Decisions::SetExchange(nullptr);
}

void LocalMpPresenterFight::OnFixedStep()
{
    if (!m_session->IsHost() || KRN::isPaused()) return;
    ++Steps;
    StepsWithoutPress = Decisions::OfThisStep().empty() ? StepsWithoutPress + 1 : 0;
    LocalMpLockstepSpecials::ClearLeftSpecialCards();
    m_sender.Send(*m_session);
    // Counts the steps for which the damage bar has run without a break. At the limit, the bar is
    // ended as failed with normal damage, so that the fight can't hang on it. The test is for
    // equality, so this happens once, even if the bar is still running in the next step.
    m_barSteps = QuickTimeEvents::_running.type == Type::DAMAGE_BAR ? m_barSteps + 1 : 0;
    if (m_barSteps == LocalMpLockstepQte::LongestBar)
        QuickTimeEvents::OnQTEResult(Type::DAMAGE_BAR, Verdict::FAIL, LocalMpLockstepQte::NormalDamage);
}

void LocalMpPresenterFight::OnFrame()
{
    LocalMpLockstepQte::UpdateScreens();
    m_reversals.Tick();
    // The picture is mirrored only while snapshots move the fighters and player 1 isn't the local
    // player. Once the puppeteer is removed for the results, the mirroring ends too.
    if (Camera* camera = Camera::Main()) camera->isMirrored = KRN::fight.puppeteer && !KRN::IsLocal(1);
    if (m_session->IsHost()) {
        SendQuickTimeEvent();
        EndEventOfLostPlayer(); // must follow SendQuickTimeEvent, which gives the quick-time event its number
        return SendAvailableCards();
    }
    // Only the joiner's device gets this far. It repeats the latest presses while repeats are
    // left, and then sends a heartbeat if one is due.
    const double now = Time::RealSinceStart();
    if (m_resendsLeft > 0 && now >= m_nextResendAt) {
        --m_resendsLeft;
        SendLatestPresses();
    }
    if (now < m_nextHeartbeatAt) return;
    constexpr double heartbeatSeconds = 0.1;
    // The next heartbeat is counted from this frame and not from the time when this one was due,
    // so a slow frame isn't followed by a burst of them. If one was due at 10.0 and the frame
    // comes at 10.25, the next is due at 10.35.
    m_nextHeartbeatAt = now + heartbeatSeconds;
    m_session->SendPresenterHeartbeat(m_applier.NewestApplied(), m_heldMask, m_presses);
}

// --- On the host

void LocalMpPresenterFight::BeginAsHost()
{
    const LocalMpQaSwitches& switches = LocalMpQaSwitches::Get();
    // The delay is given in seconds but applied in whole steps. With steps of 0.02 seconds, a
    // delay of 0.1 seconds becomes 5 steps.
    if (switches.HostInputDelay)
        KRN::fight.decisions.localDelay =
            static_cast<int>(std::lround(switches.HostInputDelaySeconds / Time::FixedDelta()));
    m_hears.push_back(m_session->OnInputFrame.Connect(Bind(this, &LocalMpPresenterFight::ApplyPress)));
    m_hears.push_back(m_session->OnPeerHeldState.Connect(Bind(this, &LocalMpPresenterFight::ReconcileHeld)));
    m_hears.push_back(m_session->On<QteVerdictPayload>().Connect(Bind(this, &LocalMpPresenterFight::ApplyVerdict)));
    std::ranges::move(m_reversals.BeginAsHost(*m_session), std::back_inserter(m_hears));
    SendWhatIsShown();
    // Player 2's energy fills like that of player 1, since player 2 isn't played by the computer.
    if (EnergySystem* energy = KRN::p2ControlsScript->MyEnergySystem()) energy->m_isEven = true;
}

/// The player whose fighter is playing the special of that name; 0 if neither is.
static int PlayerWithCard(const std::string& name)
{
    // The cinematic event brings only a text, so the player is found by comparing it with the
    // names of the current cards. If both fighters play the same card, player 1 is taken.
    for (int player : {1, 2})
        if (const Ptr<Card> card = KRN::GetControlsScript(player)->GetCurrentCard();
            card && Texts::Get(card->m_name) == name)
            return player;
    return 0;
}

static std::string CurrentCardKey(int player)
{
    const ControlsScript* fighter = KRN::GetControlsScript(player);
    const Ptr<Card> card = fighter ? fighter->GetCurrentCard() : nullptr;
    return card ? card->m_key : "";
}

// Listens to the events that drive the host's own screen and sends each as a message, which
// ShowSpecial or the damage handler on the joiner's device turns back into an event. Cards are
// sent by key and with the host's text, which serves if the joiner's device doesn't know the card.
void LocalMpPresenterFight::SendWhatIsShown()
{
    const auto tell = [this](SpecialPresentationPayload told) { m_session->Send(std::move(told)); };
    m_hears.push_back(NoticeEvents::OnUpdateMoveEvent.Connect([=](int player, const std::string& text, float seconds) {
        tell({.kind = SpecialPresentationPayload::KindMoveBanner,
              .hostSlot = player,
              .cardKey = CurrentCardKey(player),
              .text = text,
              .duration = seconds});
    }));
    m_hears.push_back(NoticeEvents::OnShowCinematicEvent.Connect([=](const std::string& text, bool isInstant) {
        const int player = PlayerWithCard(text);
        tell({.kind = SpecialPresentationPayload::KindCinematicBanner,
              .hostSlot = player,
              .cardKey = CurrentCardKey(player),
              .text = text,
              .flag = isInstant});
    }));
    m_hears.push_back(NoticeEvents::OnHideCinematicEvent.Connect(
        [=](bool isInstant) { tell({.kind = SpecialPresentationPayload::KindCinematicHide, .flag = isInstant}); }));
    m_hears.push_back(Talents::OnNoticeOfOther.Connect([=](int player, eTalentNotification notice) {
        tell({.kind = SpecialPresentationPayload::KindTalentBanner,
              .hostSlot = player,
              .duration = NoticeEvents::usualSeconds,
              .talentNotification = static_cast<int>(notice)});
    }));
    m_hears.push_back(ArenaEvents::OnSetSPMomentEvent.Connect([=, this](bool isOn, eRarity rarity, eCardTier tier) {
        // The end of a moment is sent only if its beginning was. Otherwise the joiner's device
        // would end a moment that it has never been told about.
        if (!isOn && std::exchange(m_hasToldMoment, false)) tell({.kind = SpecialPresentationPayload::KindMomentOff});
        // The event doesn't say whose special it is, so the fighter is found by a current special
        // card of the same tier. The first match ends the search, so at most one message is sent;
        // without a match, none is.
        for (int player : {1, 2}) {
            const Ptr<Card> card = KRN::GetControlsScript(player)->GetCurrentCard();
            if (!isOn || !card || !card->isSpecial() || card->m_specialTier != tier) continue;
            m_hasToldMoment = true;
            return tell({.kind = SpecialPresentationPayload::KindMomentOn,
                         .hostSlot = player,
                         .cardKey = card->m_key,
                         .rarity = static_cast<int>(rarity),
                         .tier = static_cast<int>(tier)});
        }
    }));
    m_hears.push_back(NoticeEvents::OnUpdateDamageEvent.Connect(
        [this](int player, int amount, NoticeEvents::HitMark mark, bool isSum) {
            const int kind = mark == NoticeEvents::HitMark::Critical ? HealthNumberPayload::KindCritical
                                                                     : HealthNumberPayload::KindTick;
            // Sums aren't sent, only single hits. The joiner's device raises its event with isSum
            // false to match.
            if (!isSum) m_session->Send(HealthNumberPayload{.hostSlot = player, .amount = amount, .kind = kind});
        }));
}

static void MakeWish(Wish wish, int what, int more = 0)
{
    Decisions::Make(2, Decisions::Kind::Wish, static_cast<int>(wish), what, more);
}

/// The bit that stands for a held button.
static int BitOf(eButton button)
{
    // Other buttons give 0, so adding or removing their bit leaves the mask unchanged.
    return button == eButton::BLOCK ? heldBlock : button == eButton::CHARGE ? heldCharge : 0;
}

/// The move of the card that the joiner has chosen. The card is found by its key, since the two devices may show it on
/// different buttons.
static eMyButton CardOfJoiner(const std::string& key)
{
    const ControlsScript* joiner = KRN::p2ControlsScript.Get();
    const Ptr<MoveMapBase> moves = joiner ? joiner->GetMyMoveMap() : nullptr;
    Ptr<Card> card;
    return moves && moves->TryGetCardByKey(key, card) ? card->m_myButton : eMyButton::NONE;
}

// Turns a message from the joiner into a wish of player 2, so that it enters the fight like any
// other decision. Walking and blocking need both press and release, charging has its own wish for
// the release, and for the other buttons a release means nothing.
void LocalMpPresenterFight::ApplyPress(const InputFramePayload& press)
{
    const auto button = static_cast<eButton>(press.button);
    m_heldMask = press.pressed ? m_heldMask | BitOf(button) : m_heldMask & ~BitOf(button);
    // For walking, the key holds the direction instead of a card: "left" gives -1, "right" gives
    // 1, and anything else gives 0, which stops the fighter. SendPress on the joiner's device
    // fills it in the same way.
    if (button == walk) return MakeWish(Wish::Walk, press.cardKey == "left" ? -1 : press.cardKey == "right" ? 1 : 0);
    if (button == eButton::BLOCK) return MakeWish(Wish::Block, press.pressed);
    if (button == eButton::CHARGE && !press.pressed) return MakeWish(Wish::EndCharge, 0);
    // The number comes from a message and was cast without a check, so values outside the range of
    // buttons are dropped here before they reach the fight.
    if (!press.pressed || button < eButton::RIGHT_SWIPE || button >= eButton::MAX) return;
    const int card = static_cast<int>(CardOfJoiner(press.cardKey));
    if (button == eButton::RIGHT_SWIPE || button == eButton::RIGHT_SWIPE_FAR)
        return MakeWish(Wish::SwipeRight, button == eButton::RIGHT_SWIPE_FAR, card);
    MakeWish(Wish::Press, press.button, card);
}

/// Releases buttons that the joiner no longer holds, since a message about it was lost.
void LocalMpPresenterFight::ReconcileHeld(int heldMask)
{
    // Bits are only removed, never added, so a button that the host doesn't know to be held isn't
    // pressed by this. If the host has 3 and the joiner reports 1, m_heldMask becomes 1 and
    // released is 2, which ends the charge and leaves the block.
    const int released = std::exchange(m_heldMask, m_heldMask & heldMask) & ~heldMask;
    if (released & heldCharge) MakeWish(Wish::EndCharge, 0);
    if (released & heldBlock) MakeWish(Wish::Block, 0);
}

void LocalMpPresenterFight::ApplyVerdict(const QteVerdictPayload& verdict)
{
    const auto outcome = LocalMpLockstepQte::ResultOfVerdict(
        2, {static_cast<Type>(verdict.qteType), static_cast<Verdict>(verdict.result), verdict.pinCount});
    // A verdict counts only for the event that was announced last. One that arrives after the next
    // event has begun carries an older number and is ignored.
    if (outcome && verdict.qteId == m_eventId)
        QuickTimeEvents::OnQTEResult(outcome->type, outcome->result, outcome->count);
}

/// If the link breaks, ends a quick-time event in which the joiner attacks, such as a pin: its result can't arrive any
/// more, so it would never end.
void LocalMpPresenterFight::EndEventOfLostPlayer()
{
    const Type running = QuickTimeEvents::_running.type;
    const bool isLost = m_session->State() == LocalMpSessionState::Reconnecting;
    // The number of the ended event is kept, so that the event isn't ended again in each frame in
    // which the link is still down and the event still runs.
    if (!isLost || running == Type::NULL_ || m_lostEventId == m_eventId) return;
    const auto outcome = LocalMpLockstepQte::ResultOfVerdict(2, {running, Verdict::NULL_, 0});
    if (!outcome) return;
    m_lostEventId = m_eventId;
    QuickTimeEvents::OnQTEResult(outcome->type, outcome->result, outcome->count);
}

void LocalMpPresenterFight::SendQuickTimeEvent()
{
    const RunningQuickTimeEvent now = QuickTimeEvents::_running;
    const ControlsScript* attacker = QuickTimeEvents::_info.ControlScript.Get();
    // Compares with the event seen in the last frame and replaces it in one go, so a message is
    // sent only on a change. Only a start raises m_eventId, so the message about the end carries
    // the number of the event that it ends.
    if (std::exchange(m_toldEvent, now) == now) return;
    if (now.type == Type::NULL_)
        m_session->Send(QteResolvePayload{.qteId = m_eventId});
    else if (attacker)
        m_session->Send(QteStartPayload{.qteId = ++m_eventId,
                                        .attackerSlot = attacker->playerNum,
                                        .qteType = static_cast<int>(now.type),
                                        .victimHealth01 = now.value});
}

/// Tells the joiner which cards are available. Used specials are replaced by random ones, so the joiner's device can't
/// know them.
void LocalMpPresenterFight::SendAvailableCards()
{
    for (int player : {1, 2}) {
        const ControlsScript* fighter = KRN::GetControlsScript(player);
        const Ptr<MoveMapBase> moves = fighter ? fighter->GetMyMoveMap() : nullptr;
        std::vector<std::string> keys;
        for (eButton button : specialButtons) {
            const Ptr<Card> card = moves ? moves->GetCard(button) : nullptr;
            // A button without a card still adds an entry, since the joiner's device matches keys
            // to buttons by position and ignores a list of another length.
            keys.push_back(card ? card->m_key : "");
        }
        std::vector<std::string>& told = m_toldCards[static_cast<size_t>(player - 1)];
        // The list is remembered only after it was sent successfully, so a failed attempt is
        // repeated in the next frame.
        if (told != keys && m_session->Send(SpecialPresentationPayload{
                                .kind = SpecialPresentationPayload::KindSlots, .hostSlot = player, .slotKeys = keys}))
            told = keys;
    }
}

// --- On the joiner's device

void LocalMpPresenterFight::BeginAsJoiner()
{
    m_latest.playerSlot = 2;
    m_hears.push_back(m_session->OnFightSnapshot.Connect([this](auto& snapshot) { m_applier.Take(snapshot); }));
    m_hears.push_back(m_session->On<QteStartPayload>().Connect(Bind(this, &LocalMpPresenterFight::ShowEvent)));
    m_hears.push_back(m_session->On<QteResolvePayload>().Connect([](auto&) { QuickTimeEvents::_running = {}; }));
    std::ranges::move(m_reversals.BeginAsJoiner(*m_session), std::back_inserter(m_hears));
    m_hears.push_back(m_session->On<SpecialPresentationPayload>().Connect(ShowSpecial));
    m_hears.push_back(m_session->On<HealthNumberPayload>().Connect([](const HealthNumberPayload& told) {
        const bool isCritical = told.kind == HealthNumberPayload::KindCritical;
        const auto mark = isCritical ? NoticeEvents::HitMark::Critical : NoticeEvents::HitMark::None;
        NoticeEvents::OnUpdateDamageEvent(told.hostSlot, told.amount, mark, false);
    }));
    // While this is set, the snapshots from the host decide how the fighters move here. It
    // captures this object, so OnDestroyed must remove it.
    KRN::fight.puppeteer = [this](ControlsScript& fighter) { m_applier.Step(fighter); };
    m_hears.push_back(UIManager::OnGameUITransitionEvent.Connect([](UIManager::GameState state) {
        // From the results on, the host no longer moves the fighters, since the joiner's device computes replays
        // itself.
        if (state == UIManager::GameState::RESULTS) KRN::fight.puppeteer = nullptr;
    }));
    // From here on, the decisions made on this device go to Send and on to the host.
    // ApplyDecisions does nothing, so they don't change the local fight by themselves.
    Decisions::SetExchange(this);
}

// Takes a decision apart by its kind. For a quick-time event, A, B and C are type, result and pin
// count, which ApplyVerdict puts together again on the host. For a wish, A is the wish and B its
// value, as in MakeWish.
void LocalMpPresenterFight::Send(const Decision& decision)
{
    if (decision.Kind == static_cast<int>(Decisions::Kind::QuickTimeEvent)) {
        m_session->Send(QteVerdictPayload{
            .qteId = m_eventId, .senderSlot = 2, .qteType = decision.A, .result = decision.B, .pinCount = decision.C});
        return;
    }
    if (decision.Kind == static_cast<int>(Decisions::Kind::Button)) return SendButton(static_cast<eButton>(decision.A));
    if (decision.Kind != static_cast<int>(Decisions::Kind::Wish)) return;
    // The joiner is player 2. `own` notes whether the joiner blocks or walks; on the joiner's device, only this
    // function changes that. PanelGameInput compares it with what the player wants next.
    Hands& own = Hands::Of(2);
    switch (static_cast<Wish>(decision.A)) {
    case Wish::Press:
        return SendButton(static_cast<eButton>(decision.B));
    case Wish::SwipeRight:
        return SendPress(decision.B == 0 ? eButton::RIGHT_SWIPE : eButton::RIGHT_SWIPE_FAR, true);
    case Wish::ReleaseAll: // after a pause, all buttons are released
    case Wish::EndCharge:
        return SendPress(eButton::CHARGE, false);
    case Wish::Block:
        own.m_blockTap = decision.B != 0;
        return SendPress(eButton::BLOCK, decision.B != 0);
    // A value of -1 is sent as a press with "left", and 1 as a press with "right". A value of 0 is
    // sent as a release without a direction, from which the host makes 0 again.
    case Wish::Walk:
        own.m_walk = decision.B;
        return SendPress(walk, decision.B != 0, decision.B < 0 ? "left" : decision.B > 0 ? "right" : "");
    default:
        break; // ignored, since partners and managers don't take part in matches between two devices
    }
}

void LocalMpPresenterFight::SendButton(eButton button)
{
    // A press that answers an offered reversal must not be sent as a press too, since the host
    // makes the press itself when it handles the answer.
    if (!m_reversals.AnswerReverseFromPresenter(button)) SendPress(button, true);
}

/// The card that the player sees on the button.
static Ptr<Card> CardSeenOn(eButton button)
{
    const ControlsScript* own = KRN::p2ControlsScript.Get();
    // Charging is sent without a card, so its press has no key.
    const Ptr<MoveMapBase> moves = own && button != eButton::CHARGE ? own->GetMyMoveMap() : nullptr;
    return moves ? moves->PeekCardForButton(button, nullptr) : nullptr;
}

/// Sends a press. Each packet also contains the presses before it and is sent several times, so that a lost packet does
/// no harm.
void LocalMpPresenterFight::SendPress(eButton button, bool isPressed, const std::string& direction)
{
    constexpr size_t kept = 3;
    constexpr int resends = 2;
    const Ptr<Card> card = isPressed ? CardSeenOn(button) : nullptr;
    if (card) m_applier.Predict(*KRN::p2ControlsScript, *card);
    // A card's key has priority over the direction. A release carries no card, so it sends the
    // direction, which is empty by default.
    const std::string key = card ? card->m_key : direction;
    m_heldMask = isPressed ? m_heldMask | BitOf(button) : m_heldMask & ~BitOf(button);
    ++m_presses;
    const InputFramePayload alone{2, static_cast<int>(button), isPressed, m_presses, false, key};
    if (!LocalMpQaSwitches::Get().InputBurstMode) return m_session->SendInputFrame(alone);
    m_latest.events.push_back({m_presses, static_cast<int>(button), isPressed, key});
    // The oldest press is dropped once there are more than three. After press 8, the burst holds
    // 6, 7 and 8.
    if (m_latest.events.size() > kept) m_latest.events.erase(m_latest.events.begin());
    // Together with the sending below, each press goes out three times unless a newer one comes
    // first. The newer one starts the count again, and its burst still contains the earlier press.
    m_resendsLeft = resends;
    SendLatestPresses();
    // a release, and a press of a button that is held, must arrive, since nothing that follows would replace it
    if (!isPressed || BitOf(button) != 0) m_session->SendInputFrame(alone);
}

void LocalMpPresenterFight::SendLatestPresses()
{
    constexpr double spacingSeconds = 0.05;
    m_session->SendInputBurst(m_latest);
    // Set with each sending, also the first, so that the repeats are spread over time and a short
    // gap in the link doesn't swallow all of them.
    m_nextResendAt = Time::RealSinceStart() + spacingSeconds;
}

/// Opens the screens of the quick-time event, as they open on the device that computes the fight.
void LocalMpPresenterFight::ShowEvent(const QteStartPayload& start)
{
    ControlsScript* attacker = KRN::GetControlsScript(start.attackerSlot);
    if (!attacker) return;
    // The host's number is taken over, since Send puts it into the verdict and the host accepts no
    // other.
    m_eventId = start.qteId;
    QTEInfo info;
    info.ControlScript = attacker;
    info.QTE = static_cast<Type>(start.qteType);
    info.IsPlayerPin = start.attackerSlot == 2;
    QuickTimeEvents::OnQTEInit(info);
    // Set after OnQTEInit, so that the values from the host are the ones that remain.
    QuickTimeEvents::_running = {info.QTE, start.victimHealth01, 0};
}

/// The card's name on this device. If this device doesn't know the card, the name that the host has sent.
static std::string NameFor(const Ptr<Card>& card, const SpecialPresentationPayload& told)
{
    return card ? Texts::Get(card->m_name) : told.text;
}

void LocalMpPresenterFight::ShowSpecial(const SpecialPresentationPayload& told)
{
    ControlsScript* fighter = KRN::GetControlsScript(told.hostSlot);
    const Ptr<MoveMapBase> moves = fighter ? fighter->GetMyMoveMap() : nullptr;
    Ptr<Card> card;
    // If the key is unknown, the fighter keeps its current card, and NameFor uses the text from
    // the host.
    const bool isKnown = moves && moves->TryGetCardByKey(told.cardKey, card);
    switch (told.kind) {
    case SpecialPresentationPayload::KindMoveBanner:
        if (isKnown) fighter->m_currentCard = card;
        return NoticeEvents::OnUpdateMoveEvent(told.hostSlot, NameFor(card, told), told.duration);
    case SpecialPresentationPayload::KindMomentOn: // a special's close-up begins, and its camera needs this card
        if (isKnown) fighter->m_currentCard = fighter->m_lastCard = card;
        break;
    case SpecialPresentationPayload::KindMomentOff:
        return ArenaEvents::EndSpecialMoment();
    case SpecialPresentationPayload::KindCinematicBanner:
        return NoticeEvents::OnShowCinematicEvent(NameFor(card, told), told.flag);
    case SpecialPresentationPayload::KindTalentBanner:
        return NoticeEvents::OnUpdateTalentActionEvent(
            GameTexts::GetTalentNotificationName(static_cast<eTalentNotification>(told.talentNotification)),
            told.duration);
    case SpecialPresentationPayload::KindCinematicHide:
        return NoticeEvents::OnHideCinematicEvent(told.flag);
    case SpecialPresentationPayload::KindSlots:
        // The loop below reads one key for each special button, so a list of another length would
        // be read past its end or leave buttons unset.
        if (!moves || told.slotKeys.size() != std::size(specialButtons)) return;
        for (size_t i = 0; i < std::size(specialButtons); ++i)
            moves->SetSpecialSlot(specialButtons[i],
                                  moves->TryGetCardByKey(told.slotKeys[i], card) ? card : Ptr<Card>());
        return SpecialEvents::OnSpecialResetEvent(told.hostSlot == 1, told.hostSlot == 2);
    default:
        break;
    }
}
