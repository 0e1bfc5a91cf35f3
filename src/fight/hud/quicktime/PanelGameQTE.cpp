#include "fight/hud/quicktime/PanelGameQTE.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "fight/cards/Card.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/hud/quicktime/PanelGameQTEObject.h"

void PanelGameQTE::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, panelSwing, panelMatch, panelCircle, panelDamageBar, panelTap);
    SKIPPED(f, _callback, _activeType);
}

void PanelGameQTE::InitializePanel()
{
    for (PanelGameQTEObject* game : Games()) game->InitQTE();
    untilDestroyed.Add(OnQTEInitEvent, this, &PanelGameQTE::OnQTEInit);
    untilDestroyed.Add(OnQTEDisplayEvent, this, [this](EventType type, float health, const QTECallback& callback) {
        OnQTEDisplay(type, health, callback);
    });
    untilDestroyed.Add(OnQTEResultEvent, this, &PanelGameQTE::OnQTEResult);
    untilDestroyed.Add(OnQTEHandOverEvent, this, &PanelGameQTE::OnQTEHandOver);
    untilDestroyed.Add(OnQTEResetEvent, this, &PanelGameQTE::OnQTEReset);
    untilDestroyed.Add(OnQTEAbortEvent, this, &PanelGameQTE::OnQTEAbort);
}

void PanelGameQTE::PrepareEnablePanel(bool)
{
    _activeType = EventType::NULL_;
    for (PanelGameQTEObject* game : Games()) game->DisableQTE();
}

void PanelGameQTE::RegisterListeners()
{
    whileShown.Add(OnControllerPinPress, this, [this](int) {
        if (PanelGameQTEObject* game = GameFor(_activeType)) game->OnControllerPress();
    });
    whileShown.Add(OnControllerQTESwipe, this, [this](int, SwipeDirection direction) {
        if (PanelGameQTEObject* game = GameFor(_activeType)) game->OnControllerSwipe(direction);
    });
}

std::vector<PanelGameQTEObject*> PanelGameQTE::Games() const
{
    std::vector<PanelGameQTEObject*> games;
    for (const auto& game : {panelSwing, panelMatch, panelCircle, panelDamageBar, panelTap})
        if (game) games.push_back(game.Get());
    return games;
}

/// Whether the special spins the opponent, so that each tap continues it.
static bool IsSpinning()
{
    using enum eMyButton;
    constexpr eMyButton spins[] = {Airplane_Spin, Drill, Giant_Swing, Weather_Vane, Windmill};
    const ControlsScript* attacker = QuickTimeEvents::_info.ControlScript.Get();
    const Ptr<Card> card = attacker ? attacker->GetCurrentCard() : nullptr;
    return card && Contains(spins, card->m_myButton);
}

/// Returns the panel with the small game for this kind of event, such as the pin's bar; null if there is none.
PanelGameQTEObject* PanelGameQTE::GameFor(EventType type) const
{
    switch (type) {
    case EventType::PIN:
    case EventType::PIN_FORCE_END:
        return panelSwing.Get();
    case EventType::SUBMISSION:
    case EventType::LADDER_DEFENSE:
        return panelMatch.Get();
    case EventType::SUBMISSION_TAP:
    case EventType::LADDER_OFFENSE:
        return panelCircle.Get();
    case EventType::DAMAGE_BAR:
        return IsSpinning() ? panelTap.Get() : panelDamageBar.Get();
    case EventType::NULL_:
        break;
    }
    return nullptr;
}

/// Returns what the small game on the screen needs to know about the event. `counted` is the number that the count of a
/// pin has reached already. IsPlayerPin tells whether this player makes the move; in a match between two devices, that
/// is so for the damage bar, which only the attacker plays.
static QTEInfo InfoFor(QTEInfo::EventType type, int counted)
{
    QTEInfo info = QuickTimeEvents::_info;
    info.counted = counted;
    if (QuickTimeEvents::IsShownByOthers) info.IsPlayerPin = type == QTEInfo::EventType::DAMAGE_BAR;
    return info;
}

// Opens the small game for an event. While steps run again after a rewind, it is on the screen already.

void PanelGameQTE::OnQTEInit(const QTEInfo&)
{
    if (!DeterminismMode::IsResimulating()) Enable(false);
}

void PanelGameQTE::OnQTEDisplay(EventType type, float health, const QTECallback& callback, int counted)
{
    // shows nothing if a step runs again, or if the computer plays for the player, since it decides without a screen
    if (DeterminismMode::IsResimulating() || KRN::GetCPU(KRN::localPlayer)) return;
    OnQTEMeterLiveEvent(type);
    _activeType = type;
    _callback = callback;
    if (PanelGameQTEObject* game = GameFor(type))
        game->EnableQTE(type, health, InfoFor(type, counted));
    else
        OnQTEResult(type, EventResult::NULL_, 0, true); // an event without a small game ends at once
}

void PanelGameQTE::OnFrame()
{
    const PanelGameQTEObject* game = _callback && KRN::GetCPU(KRN::localPlayer) ? GameFor(_activeType) : nullptr;
    if (const auto count = game ? game->CountForComputer() : std::nullopt) OnQTEHandOverEvent(*count);
}

void PanelGameQTE::OnQTEHandOver(int count)
{
    if (!KRN::GetCPU(KRN::localPlayer))
        return OnQTEDisplay(_running.type, _running.value, &QuickTimeEvents::OnQTEResult, count);
    if (PanelGameQTEObject* game = GameFor(_activeType)) game->LocalMpAbort();
    _activeType = EventType::NULL_;
    _callback = nullptr;
}

void PanelGameQTE::OnQTEResult(EventType type, EventResult result, int pinCount, bool reset)
{
    const QTECallback callback = reset ? std::exchange(_callback, nullptr) : _callback;
    if (callback) callback(type, result, pinCount);
}

void PanelGameQTE::OnQTEReset()
{
    if (DeterminismMode::IsResimulating()) return;
    _activeType = EventType::NULL_;
    Disable(false);
}

void PanelGameQTE::OnQTEAbort()
{
    for (PanelGameQTEObject* game : Games()) game->LocalMpAbort();
    _callback = nullptr;
    Disable(false);
}
