#include "screens/settings/ControllerSettingsTab.h"

#include "core/input/ControllerSettings.h"
#include "core/input/DeviceInUse.h"
#include "core/input/GamepadFamilyTracker.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/input/Gamepad.h"
#include "engine/input/SystemDevices.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/hud/buttons/ControlRow.h"
#include "fight/hud/buttons/ControllerPicture.h"
#include "fight/input/ControlsGuide.h"
#include "screens/settings/PanelMenuSettingMultipleToggleObject.h"

#include <cmath>

LISTED_COMPONENT(ControllerSettingsTab);

namespace {

constexpr float steps = ControllerSettings::CursorSpeedSteps - 1;

const char* GamepadKind(GamepadFamily family)
{
    switch (family) {
    case GamepadFamily::PlayStation:
        return "k_CTRL_PLAYSTATION";
    case GamepadFamily::Nintendo:
        return "k_CTRL_NINTENDO";
    default:
        return "k_CTRL_XBOX";
    }
}

}

void ControllerSettingsTab::Describe(Fields& f)
{
    using Self = ControllerSettingsTab;
    MEMBERS(f, labelGestures, labelStatus, labelDetected, labelGuessed, gridButtons, picture, toggleType, toggleSwap,
            sliderCursor, labelCursor, &Self::OnType, &Self::OnSwap, &Self::OnCursorSpeed);
    SKIPPED(f, m_uses, m_changes);
}

void ControllerSettingsTab::OnActivated()
{
    for (Event<>* change : {&DeviceInUse::Changed(), &SystemDevices::UnknownGamepadChanged()})
        m_changes.Add(*change, this, &ControllerSettingsTab::Refresh);
    Refresh();
}

/// Without a controller, there is nothing to choose, and no choice is marked.
static void Disable(PanelMenuSettingMultipleToggleObject& choices, bool isDisabled)
{
    constexpr float dimmed = 0.45f;
    choices.Get<Widget>()->SetAlpha(isDisabled ? dimmed : 1.0f);
    for (Button* choice : choices.Object().GetAllInChildren<Button>(true)) choice->SetEnabled(!isDisabled);
    if (isDisabled) choices.SetActiveIndex(-1);
}

static std::string StatusOf(const Gamepad* pad)
{
    if (pad) return Texts::Format("k_CTRL_CONNECTED", pad->DisplayName());
    const std::string unknown = SystemDevices::UnknownGamepad();
    if (!unknown.empty()) return Texts::Format("k_CTRL_UNKNOWN", unknown);
    return Texts::Format("k_CTRL_NO_CONTROLLER", Texts::Get(GamepadKind(GamepadFamilyTracker::Family())));
}

void ControllerSettingsTab::Refresh()
{
    const Gamepad* pad = GamepadFamilyTracker::CurrentDevice();
    labelStatus->SetText(StatusOf(pad));
    ShowGestures();
    ShowType(pad);
    ShowSwap(pad);
    for (const auto& choices : {toggleType, toggleSwap}) Disable(*choices, !pad);
    sliderCursor->SetValue(static_cast<float>(ControllerSettings::CursorSpeedStep() - 1) / steps, false);
    labelCursor->SetText(std::to_string(ControllerSettings::CursorSpeedStep()));
    ShowButtons();
}

void ControllerSettingsTab::ShowGestures()
{
    labelGestures->Object().SetActive(!DeviceInUse::HasButtons());
    labelGestures->SetText(Texts::Get(DeviceInUse::TextForDevice("k_PAUSE_GESTURES")) + "\n" +
                           Texts::Get(DeviceInUse::TextForDevice("k_PAUSE_TIMING")));
}

void ControllerSettingsTab::ShowType(const Gamepad* pad)
{
    const std::optional<GamepadFamily> own = pad ? ControllerSettings::GetTypeOverride(*pad) : std::nullopt;
    toggleType->SetActiveIndex(own ? static_cast<int>(*own) + 1 : 0);
    if (!pad) return labelDetected->SetText(Texts::Get("k_CTRL_CONNECT_TO_CHANGE"));
    const std::string detected =
        Texts::Format("k_CTRL_DETECTED", Texts::Get(GamepadKind(GamepadFamilyTracker::DetectedFamily())));
    labelDetected->SetText(own ? detected + "\n" + Texts::Get("k_CTRL_SAVED") : detected);
}

void ControllerSettingsTab::ShowSwap(const Gamepad* pad)
{
    const std::optional<bool> isSwapped = pad ? ControllerSettings::GetSwapOverride(*pad) : std::nullopt;
    toggleSwap->SetActiveIndex(isSwapped ? (*isSwapped ? 1 : 2) : 0);
    const char* guess = GamepadFamilyTracker::GuessedLabelSwapped() ? "k_CTRL_ON" : "k_CTRL_OFF";
    const std::string found = pad ? "\n" + Texts::Format("k_CTRL_GUESSED", Texts::Get(guess)) : std::string();
    labelGuessed->SetText(Texts::Get("k_CTRL_SWAP_DESC") + found);
}

void ControllerSettingsTab::ShowButtons()
{
    const std::vector<ControlUse> uses = ControlsGuide::Everywhere();
    if (m_uses.empty())
        m_uses = Templates::MakeMany<ControlRow>("Component/ControlRowOfBoth", gridButtons->Object(), uses.size(),
                                                 "Use_{0:D2}");
    for (size_t i = 0; i < m_uses.size(); ++i) m_uses[i]->Show(uses[i]);
    gridButtons->Reposition();
    picture->Show();
}

void ControllerSettingsTab::OnType(int index)
{
    const Gamepad* pad = GamepadFamilyTracker::CurrentDevice();
    if (!pad) return;
    const auto family = static_cast<GamepadFamily>(index - 1);
    ControllerSettings::SetTypeOverride(*pad, index == 0 ? std::nullopt : std::optional(family));
}

void ControllerSettingsTab::OnSwap(int index)
{
    const Gamepad* pad = GamepadFamilyTracker::CurrentDevice();
    if (pad) ControllerSettings::SetSwapOverride(*pad, index == 0 ? std::nullopt : std::optional(index == 1));
}

void ControllerSettingsTab::OnCursorSpeed(float value)
{
    ControllerSettings::SetCursorSpeedStep(static_cast<int>(std::nearbyint(value * steps)) + 1);
    labelCursor->SetText(std::to_string(ControllerSettings::CursorSpeedStep()));
}
