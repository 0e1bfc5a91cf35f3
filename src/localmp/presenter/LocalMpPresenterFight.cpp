#include "localmp/presenter/LocalMpPresenterFight.h"

#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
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
#include "localmp/lockstep/LocalMpJumbotronSync.h"
#include "localmp/lockstep/LocalMpLockstepQte.h"
#include "localmp/lockstep/LocalMpLockstepSpecials.h"
#include "localmp/session/LocalMpQaSwitches.h"
#include "localmp/session/LocalMpSessionService.h"

#include <algorithm>
#include <cmath>

using namespace LocalMpProtocol;
using Type = QuickTimeEvents::EventType;
using Verdict = QuickTimeEvents::EventResult;
using Wish = Hands::Wish;

static constexpr eButton walk = eButton::DUMMY_1; // no button of a card
static constexpr eButton specials[] = {eButton::MOVE_1, eButton::MOVE_2, eButton::MOVE_3};

void LocalMpPresenterFight::Begin(LocalMpSessionService& session)
{
    auto& fight = SceneObject::Create("LocalMpPresenterFight").Add<LocalMpPresenterFight>();
    fight.m_session = &session;
    fight.m_hears = LocalMpJumbotronSync::Bind(session);
    QuickTimeEvents::IsShownByOthers = true;
    LocalMpLockstepQte::ResetForMatch();
    LocalMpLockstepSpecials::LeftCardFramesP1 = LocalMpLockstepSpecials::LeftCardFramesP2 = 0;
    session.IsHost() ? fight.BeginAsHost() : fight.BeginAsJoiner();
}

void LocalMpPresenterFight::Describe(Fields& f)
{
    SKIPPED(f, m_session, m_hears, m_sender, m_toldEvent, m_eventId, m_barSteps, m_toldCards, m_applier, m_latest,
            m_presses, m_resendsLeft, m_nextResendAt, m_nextHeartbeatAt);
}

void LocalMpPresenterFight::OnDestroyed()
{
    m_hears.clear();
    QuickTimeEvents::IsShownByOthers = false;
    KRN::fight.puppeteer = nullptr;
    Decisions::Join(nullptr);
}

void LocalMpPresenterFight::OnFixedStep()
{
    constexpr int longestBar = 360, normalDamage = 100; // steps, percent
    if (!m_session->IsHost()) return;
    LocalMpLockstepSpecials::ClearLeftSpecialCards();
    m_sender.Send(*m_session);
    m_barSteps = QuickTimeEvents::_running.type == Type::DAMAGE_BAR ? m_barSteps + 1 : 0;
    if (m_barSteps == longestBar) QuickTimeEvents::OnQTEResult(Type::DAMAGE_BAR, Verdict::FAIL, normalDamage);
}

void LocalMpPresenterFight::OnFrame()
{
    LocalMpLockstepQte::FollowFight();
    if (Camera* camera = Camera::Main()) camera->isMirrored = !KRN::IsLocal(1);
    if (m_session->IsHost()) {
        TellOfEvent();
        return TellOfCards();
    }
    const double now = Time::RealSinceStart();
    if (m_resendsLeft > 0 && now >= m_nextResendAt) {
        --m_resendsLeft;
        SendLatestPresses();
    }
    if (now < m_nextHeartbeatAt) return;
    constexpr double heartbeatSeconds = 0.1;
    m_nextHeartbeatAt = now + heartbeatSeconds;
    m_session->SendPresenterHeartbeat(m_applier.NewestApplied());
}

// --- On the host

void LocalMpPresenterFight::BeginAsHost()
{
    const LocalMpQaSwitches& switches = LocalMpQaSwitches::Get();
    if (switches.HostInputDelay)
        KRN::fight.decisions.localDelay =
            static_cast<int>(std::lround(switches.HostInputDelaySeconds / Time::FixedDelta()));
    const auto tell = [this](SpecialPresentationPayload told) { m_session->Send(std::move(told)); };
    m_hears.push_back(m_session->OnInputFrame.Connect(Bind(this, &LocalMpPresenterFight::TakePress)));
    m_hears.push_back(m_session->On<QteVerdictPayload>().Connect(Bind(this, &LocalMpPresenterFight::TakeVerdict)));
    m_hears.push_back(NoticeEvents::OnUpdateMoveEvent.Connect([=](int player, const std::string& text, float seconds) {
        const ControlsScript* fighter = KRN::GetControlsScript(player);
        const Ptr<Card> card = fighter ? fighter->GetCurrentCard() : nullptr;
        tell({.kind = SpecialPresentationPayload::KindMoveBanner,
              .hostSlot = player,
              .cardKey = card ? card->m_key : "",
              .text = text,
              .duration = seconds});
    }));
    m_hears.push_back(NoticeEvents::OnShowCinematicEvent.Connect([=](const std::string& text, bool isInstant) {
        tell({.kind = SpecialPresentationPayload::KindCinematicBanner, .text = text, .flag = isInstant});
    }));
    m_hears.push_back(NoticeEvents::OnHideCinematicEvent.Connect(
        [=](bool isInstant) { tell({.kind = SpecialPresentationPayload::KindCinematicHide, .flag = isInstant}); }));
    m_hears.push_back(ArenaEvents::OnSetSPMomentEvent.Connect([=](bool isOn, eRarity rarity, eCardTier tier) {
        for (int player : {1, 2}) {
            const Ptr<Card> card = KRN::GetControlsScript(player)->GetCurrentCard();
            if (isOn && card && card->isSpecial() && card->m_specialTier == tier)
                return tell({.kind = SpecialPresentationPayload::KindMomentOn,
                             .hostSlot = player,
                             .cardKey = card->m_key,
                             .rarity = static_cast<int>(rarity),
                             .tier = static_cast<int>(tier)});
        }
    }));
    m_hears.push_back(
        NoticeEvents::OnUpdateDamageEvent.Connect([this](int player, int amount, bool isCritical, bool isSum) {
            const int kind = isCritical ? HealthNumberPayload::KindCritical : HealthNumberPayload::KindTick;
            if (!isSum) m_session->Send(HealthNumberPayload{.hostSlot = player, .amount = amount, .kind = kind});
        }));
    if (EnergySystem* energy = KRN::p2ControlsScript->MyEnergySystem()) energy->m_isEven = true; // he is no computer
    const ControlsScript& own = *KRN::p1ControlsScript;
    if (!own.m_callBackMgr) return;
    m_hears.push_back(own.m_callBackMgr->Del_OnReversalWindowOpen.Connect([this](float seconds) {
        const Ptr<Card> card = KRN::p1ControlsScript->GetCurrentCard();
        m_session->Send(ReversalOfferPayload{
            .attackerSlot = 1, .attackerCardKey = card ? card->m_key : "", .windowSeconds = seconds});
    }));
}

void LocalMpPresenterFight::TakePress(const InputFramePayload& press)
{
    const auto button = static_cast<eButton>(press.button);
    const auto wish = [](Wish what, int more) {
        Decisions::Make(2, Decisions::Kind::Wish, static_cast<int>(what), more);
    };
    if (button == walk) return wish(Wish::Walk, press.cardKey == "left" ? -1 : press.cardKey == "right" ? 1 : 0);
    if (button == eButton::BLOCK) return wish(Wish::Block, press.pressed);
    if (button == eButton::CHARGE && !press.pressed) return wish(Wish::EndCharge, 0);
    if (!press.pressed || button < eButton::RIGHT_SWIPE || button >= eButton::MAX) return;
    if (button == eButton::RIGHT_SWIPE || button == eButton::RIGHT_SWIPE_FAR)
        return wish(Wish::SwipeRight, button == eButton::RIGHT_SWIPE_FAR);
    wish(Wish::Press, press.button);
}

void LocalMpPresenterFight::TakeVerdict(const QteVerdictPayload& verdict)
{
    const auto outcome = LocalMpLockstepQte::Judge(
        2, {static_cast<Type>(verdict.qteType), static_cast<Verdict>(verdict.result), verdict.pinCount});
    if (outcome && verdict.qteId == m_eventId)
        QuickTimeEvents::OnQTEResult(outcome->type, outcome->result, outcome->count);
}

void LocalMpPresenterFight::TellOfEvent()
{
    const RunningQuickTimeEvent now = QuickTimeEvents::_running;
    const ControlsScript* attacker = QuickTimeEvents::_info.ControlScript.Get();
    if (std::exchange(m_toldEvent, now) == now) return;
    if (now.type == Type::NULL_)
        m_session->Send(QteResolvePayload{.qteId = m_eventId});
    else if (attacker)
        m_session->Send(QteStartPayload{.qteId = ++m_eventId,
                                        .attackerSlot = attacker->playerNum,
                                        .qteType = static_cast<int>(now.type),
                                        .victimHealth01 = now.value});
}

/// Used specials make room for others, by the random numbers of the fight.
void LocalMpPresenterFight::TellOfCards()
{
    for (int player : {1, 2}) {
        const ControlsScript* fighter = KRN::GetControlsScript(player);
        const Ptr<MoveMapBase> moves = fighter ? fighter->GetMyMoveMap() : nullptr;
        std::vector<std::string> keys;
        for (eButton button : specials) {
            const Ptr<Card> card = moves ? moves->GetCard(button) : nullptr;
            keys.push_back(card ? card->m_key : "");
        }
        std::vector<std::string>& told = m_toldCards[static_cast<size_t>(player - 1)];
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
    m_hears.push_back(m_session->On<ReversalOfferPayload>().Connect(Bind(this, &LocalMpPresenterFight::ShowReversal)));
    m_hears.push_back(m_session->On<SpecialPresentationPayload>().Connect(ShowSpecial));
    m_hears.push_back(m_session->On<HealthNumberPayload>().Connect([](const HealthNumberPayload& told) {
        const bool isCritical = told.kind == HealthNumberPayload::KindCritical;
        NoticeEvents::OnUpdateDamageEvent(told.hostSlot, told.amount, isCritical, false);
    }));
    KRN::fight.puppeteer = [this](ControlsScript& fighter) { m_applier.Step(fighter); };
    Decisions::Join(this);
}

void LocalMpPresenterFight::Send(const Decision& decision)
{
    if (decision.Kind == static_cast<int>(Decisions::Kind::QuickTimeEvent)) {
        m_session->Send(QteVerdictPayload{
            .qteId = m_eventId, .senderSlot = 2, .qteType = decision.A, .result = decision.B, .pinCount = decision.C});
        return;
    }
    if (decision.Kind == static_cast<int>(Decisions::Kind::Button))
        return SendPress(static_cast<eButton>(decision.A), true);
    if (decision.Kind != static_cast<int>(Decisions::Kind::Wish)) return;
    switch (static_cast<Wish>(decision.A)) {
    case Wish::Press:
        return SendPress(static_cast<eButton>(decision.B), true);
    case Wish::SwipeRight:
        return SendPress(decision.B == 0 ? eButton::RIGHT_SWIPE : eButton::RIGHT_SWIPE_FAR, true);
    case Wish::EndCharge:
        return SendPress(eButton::CHARGE, false);
    case Wish::Block:
        return SendPress(eButton::BLOCK, decision.B != 0);
    case Wish::Walk:
        return SendPress(walk, decision.B != 0, decision.B < 0 ? "left" : decision.B > 0 ? "right" : "");
    default:
        break; // partners and managers stay at home
    }
}

/// Each goes out several times, with those before it: one that gets lost comes with the next.
void LocalMpPresenterFight::SendPress(eButton button, bool isPressed, const std::string& more)
{
    constexpr size_t kept = 3;
    constexpr int resends = 2;
    if (ControlsScript* own = isPressed ? KRN::p2ControlsScript.Get() : nullptr) m_applier.Predict(*own, button);
    ++m_presses;
    const InputFramePayload alone{2, static_cast<int>(button), isPressed, m_presses, false, more};
    if (!LocalMpQaSwitches::Get().InputBurstMode) return m_session->SendInputFrame(alone);
    m_latest.events.push_back({m_presses, static_cast<int>(button), isPressed, more});
    if (m_latest.events.size() > kept) m_latest.events.erase(m_latest.events.begin());
    m_resendsLeft = resends;
    SendLatestPresses();
    if (!isPressed) m_session->SendInputFrame(alone);
}

void LocalMpPresenterFight::SendLatestPresses()
{
    constexpr double spacingSeconds = 0.05;
    m_session->SendInputBurst(m_latest);
    m_nextResendAt = Time::RealSinceStart() + spacingSeconds;
}

/// The screens follow it, as they do where the fight is computed.
void LocalMpPresenterFight::ShowEvent(const QteStartPayload& start)
{
    ControlsScript* attacker = KRN::GetControlsScript(start.attackerSlot);
    if (!attacker) return;
    m_eventId = start.qteId;
    QTEInfo info;
    info.ControlScript = attacker;
    info.QTE = static_cast<Type>(start.qteType);
    info.IsPlayerPin = start.attackerSlot == 2;
    QuickTimeEvents::OnQTEInit(info);
    QuickTimeEvents::_running = {info.QTE, start.victimHealth01, 0};
}

void LocalMpPresenterFight::ShowReversal(const ReversalOfferPayload& offer)
{
    ControlsScript* attacker = KRN::GetControlsScript(1);
    const Ptr<MoveMapBase> moves = attacker ? attacker->GetMyMoveMap() : nullptr;
    Ptr<Card> card;
    if (!moves || !moves->TryGetCardByKey(offer.attackerCardKey, card)) return;
    attacker->m_currentCard = card;
    attacker->myMoveSetScript->ShowReversalWindow(offer.windowSeconds);
}

void LocalMpPresenterFight::ShowSpecial(const SpecialPresentationPayload& told)
{
    ControlsScript* fighter = KRN::GetControlsScript(told.hostSlot);
    const Ptr<MoveMapBase> moves = fighter ? fighter->GetMyMoveMap() : nullptr;
    Ptr<Card> card;
    switch (told.kind) {
    case SpecialPresentationPayload::KindMoveBanner:
        if (moves && moves->TryGetCardByKey(told.cardKey, card)) fighter->m_currentCard = card;
        return NoticeEvents::OnUpdateMoveEvent(told.hostSlot, told.text, told.duration);
    case SpecialPresentationPayload::KindMomentOn: // his camera begins it, by this card
        if (moves && moves->TryGetCardByKey(told.cardKey, card)) fighter->m_currentCard = fighter->m_lastCard = card;
        break;
    case SpecialPresentationPayload::KindCinematicBanner:
        return NoticeEvents::OnShowCinematicEvent(told.text, told.flag);
    case SpecialPresentationPayload::KindCinematicHide:
        return NoticeEvents::OnHideCinematicEvent(told.flag);
    case SpecialPresentationPayload::KindSlots:
        if (!moves || told.slotKeys.size() != std::size(specials)) return;
        for (size_t i = 0; i < std::size(specials); ++i)
            moves->SetSpecialSlot(specials[i], moves->TryGetCardByKey(told.slotKeys[i], card) ? card : Ptr<Card>());
        return SpecialEvents::OnSpecialResetEvent(told.hostSlot == 1, told.hostSlot == 2);
    default:
        break;
    }
}
