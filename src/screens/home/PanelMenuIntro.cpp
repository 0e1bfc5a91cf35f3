/*
 * Runs the title screen from its opening to the first tap or button. Opening it hides the prompt,
 * places two wrestlers in the arena and starts a short delay, after which the prompt appears.
 * OnFrame() watches keyboard and gamepad and calls OnButton_Skip(), which marks the intro as
 * complete and begins the sign of waiting. That sign lives in m_waits until the panel has closed.
 */
#include "screens/home/PanelMenuIntro.h"

#include "core/audio/AudioManager.h"
#include "core/input/DeviceInUse.h"
#include "core/input/RealGamepad.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/input/Gamepad.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "services/analytics/Reports.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/input/MenuControllerInput.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/shared/MenuManager.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuIntro);

void PanelMenuIntro::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, labelTouch, labelStart, &PanelMenuIntro::OnButton_Skip, &PanelMenuIntro::DelayedTapToStart);
    SKIPPED(f, m_waits);
}

void PanelMenuIntro::PrepareEnablePanel(bool)
{
    constexpr float untilTap = 0.5f;
    labelTouch->SetActive(false);
    // The method is named by a string, so renaming DelayedTapToStart() means changing this line as
    // well.
    CallLater("DelayedTapToStart", untilTap);
    ShowFighters();
}

/// Shows the player's best wrestler against another one.
void PanelMenuIntro::ShowFighters()
{
    constexpr auto view = MenuManager::CameraState::INTRO;
    const SquadInfo falcon{eCharacterNames::Falcon, eRarity::STAR_3}, titan{eCharacterNames::Titan, eRarity::STAR_3};
    SquadInfo best = PlayerData::Current().m_bestCharacter;
    // A default ID means that no best wrestler is known yet; Falcon then stands in.
    if (best.ID == eCharacterNames{}) best = falcon;
    MenuManager::OnUnitPlayerPreviewEvent(best, view);
    // Keeps a wrestler from meeting himself: Titan gets Falcon as opponent, anybody else gets
    // Titan.
    MenuManager::OnUnitOpponentPreviewEvent(best.ID == titan.ID ? falcon : titan, {}, view);
    MenuManager::OnCameraTransitionEvent(view);
}

void PanelMenuIntro::DelayedTapToStart()
{
    // The device is looked up only now, after the delay, so the prompt suits the one in use when
    // it appears.
    bool isTouch = DeviceInUse::Current() == DeviceKind::Touch;
    labelStart->SetText(Texts::Get(isTouch ? "k_TOUCH_TO_START" : "k_PRESS_TO_START"));
    labelTouch->SetActive(true);
}

static bool IsAnyButtonPressed()
{
    const Keyboard* keyboard = Input::Current<Keyboard>();
    const Gamepad* pad = RealGamepad::Current();
    auto isPressed = [](const InputControl& control) {
        return control.Kind() == ControlKind::Button && control.WasPressed();
    };
    // Back wins over everything else: if it is pressed in the same frame as another button, the
    // screen stays. Keyboard and gamepad may each be absent.
    return !MenuControllerInput::WasBackPressed() &&
           ((keyboard && keyboard->AnyKey().WasPressed()) || (pad && std::ranges::any_of(pad->Controls(), isPressed)));
}

void PanelMenuIntro::OnFrame()
{
    // While a popup is active, a press is meant for it and must not also leave the title screen.
    if (IsAnyButtonPressed() && !PopupManager::GetInstance()->GetPopupReallyActive()) OnButton_Skip();
}

void PanelMenuIntro::OnButton_Skip()
{
    // Further taps during a transition are dropped, so they neither repeat the sound nor record
    // the tap again.
    if (GetInTransition()) return;
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Confirm");
    UIManager::SetIntroComplete(true);
    Reports::Record("OnTapAfterLaunch");
    m_waits.emplace("");
}

/// Hides the sign of waiting when the title screen has closed, whichever screen follows.
void PanelMenuIntro::CompleteDisablePanel() { m_waits.reset(); }
