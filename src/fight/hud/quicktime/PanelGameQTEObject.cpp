/*
 * Keeps what the quick-time panels share: showing and hiding, texts for the current device, a
 * pause that waits for the player, and reports. EnableQTE activates the panel, while DisableQTE
 * ends its gestures and routines and hides it. The pause hangs on m_isWaiting: WaitForPlayer sets
 * it, and EndPause clears it and lets the fight go on.
 */
#include "fight/hud/quicktime/PanelGameQTEObject.h"

#include "core/input/DeviceInUse.h"
#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "fight/combat/FrameLink.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/hud/buttons/FightButtonHint.h"
#include "fight/moves/MoveInfo.h"
#include "ui/framework/UIManager.h"

void PanelGameQTEObject::Describe(Fields& f) { SKIPPED(f, _type, m_touches, m_said, m_device, m_isWaiting); }

void PanelGameQTEObject::EnableQTE(EventType type, float, const QTEInfo&)
{
    _type = type;
    Object().SetActive(true);
}

void PanelGameQTEObject::OnActivated()
{
    m_device = DeviceInUse::Changed().Connect(Bind(this, &PanelGameQTEObject::ShowKeysOfDevice));
    ShowKeysOfDevice();
}

void PanelGameQTEObject::OnDeactivated()
{
    m_device = {};
    // A WaitForPlayer that was stopped halfway doesn't get to its own EndPause, so without this
    // call the fight would stay paused.
    EndPause();
}

/// Hides the keys from players who use mouse or touch.
void PanelGameQTEObject::ShowKeysOfDevice()
{
    for (const FightButtonHint* hint : Object().GetAllInChildren<FightButtonHint>(true))
        hint->Object().SetActive(DeviceInUse::HasButtons());
    // Replaces the text only if it is still the one from ShowText, since a panel may have set
    // another one.
    if (m_said.label && m_said.label->Text() == m_said.text) ShowText(*m_said.label, m_said.key);
}

void PanelGameQTEObject::ShowText(Label& label, const std::string& key)
{
    m_said = {label, key, key.empty() ? "" : Texts::Get(DeviceInUse::TextForDevice(key))};
    label.SetText(m_said.text);
}

void PanelGameQTEObject::LocalMpAbort() { DisableQTE(); }

void PanelGameQTEObject::DisableQTE()
{
    m_touches.Clear();
    StopAllRoutines();
    Object().SetActive(false);
}

/// Pauses the fight until the player presses, but at most for `longest` seconds. It is paused again in each frame,
/// since the player may open and close the pause menu in the meantime.
Routine PanelGameQTEObject::WaitForPlayer(double longest)
{
    m_isWaiting = true;
    for (double left = longest; m_isWaiting && left > 0.0; co_await NextFrame()) {
        // Time in the pause menu doesn't count towards `longest`. The `continue` still waits for a
        // frame, as the co_await is in the head of the loop.
        if (UIManager::GetStateGame() == UIManager::GameState::PAUSE) continue;
        KRN::PauseGame(true);
        left -= Time::UnscaledDelta();
    }
    EndPause();
}

void PanelGameQTEObject::EndPause()
{
    // Ends the pause only if WaitForPlayer began it, so a second call, or one without a wait,
    // leaves a pause from elsewhere alone.
    if (std::exchange(m_isWaiting, false)) KRN::PauseGame(false);
}

void PanelGameQTEObject::Report(EventResult result, int count, bool isLast) const
{
    QuickTimeEvents::OnQTEResultEvent(_type, result, count, isLast);
}

float PanelGameQTEObject::BlowSeconds()
{
    // Needs an attacker in _info. The first LOOP_DAMAGE link whose first move is set gives the
    // length; without one, it is 1 second.
    const Ptr<MoveInfo>& move = QuickTimeEvents::_info.ControlScript->currentMove;
    if (!move) return 1.0f;
    for (const Ptr<FrameLink>& link : move->frameLinks)
        if (link->m_isSuccessCase == eReversalResult::LOOP_DAMAGE && !link->linkableMoves.empty() &&
            link->linkableMoves.front())
            return KRN::SecondsOf(link->linkableMoves.front()->totalFrames);
    return 1.0f;
}
