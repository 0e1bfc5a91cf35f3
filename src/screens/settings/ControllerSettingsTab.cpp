#include "screens/settings/ControllerSettingsTab.h"

#include "core/input/ButtonFace.h"
#include "core/input/ControllerSettings.h"
#include "core/input/GamepadFamilyTracker.h"
#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/input/Gamepad.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/settings/ControllerSettingsRow.h"
#include "screens/settings/PanelMenuSettingMultipleToggleObject.h"

#include <cmath>

LISTED_COMPONENT(ControllerSettingsTab);

namespace {

struct Use
{
    const char* text;
    const char* first;
    const char* second = "";
};
constexpr Use uses[] = {{"k_CTRL_TAP", "buttonWest"},
                        {"k_CTRL_SWIPE", "buttonSouth"},
                        {"k_CTRL_CHARGE", "buttonEast"},
                        {"k_CTRL_TAUNT", "buttonNorth"},
                        {"k_CTRL_BLOCK", "leftShoulder"},
                        {"k_CTRL_DASH", "leftStick"},
                        {"k_CTRL_SPECIAL_1", "rightShoulder", "buttonWest"},
                        {"k_CTRL_SPECIAL_2", "rightShoulder", "buttonSouth"},
                        {"k_CTRL_SPECIAL_3", "rightShoulder", "buttonEast"},
                        {"k_CTRL_TAG", "rightTrigger"},
                        {"k_CTRL_MANAGER", "leftTrigger"},
                        {"k_CTRL_PAUSE", "start"}};

constexpr float steps = ControllerSettings::CursorSpeedSteps - 1;

}

void ControllerSettingsTab::Describe(Fields& f)
{
    using Self = ControllerSettingsTab;
    MEMBERS(f, labelStatus, gridButtons, toggleType, toggleSwap, sliderCursor, &Self::OnType, &Self::OnSwap,
            &Self::OnCursorSpeed);
    SKIPPED(f, m_changes);
}

void ControllerSettingsTab::OnActivated()
{
    m_changes = GamepadFamilyTracker::FamilyChanged().Connect(Bind(this, &ControllerSettingsTab::Refresh));
    Refresh();
}

void ControllerSettingsTab::Refresh()
{
    const Gamepad* pad = GamepadFamilyTracker::CurrentDevice();
    labelStatus->SetText(pad ? Texts::Format("k_CTRL_CONNECTED", pad->DisplayName())
                             : Texts::Get("k_CTRL_NO_CONTROLLER"));
    const std::optional<GamepadFamily> family = pad ? ControllerSettings::GetTypeOverride(*pad) : std::nullopt;
    toggleType->SetActiveIndex(family ? static_cast<int>(*family) + 1 : 0);
    const std::optional<bool> isSwapped = pad ? ControllerSettings::GetSwapOverride(*pad) : std::nullopt;
    toggleSwap->SetActiveIndex(isSwapped ? (*isSwapped ? 1 : 2) : 0);
    sliderCursor->SetValue(static_cast<float>(ControllerSettings::CursorSpeedStep() - 1) / steps, false);
    ShowButtons();
}

void ControllerSettingsTab::ShowButtons()
{
    SceneObject& list = gridButtons->Object();
    if (list.GetAllInChildren<ControllerSettingsRow>(true).empty())
        Templates::MakeMany<ControllerSettingsRow>("Component/ControllerSettingsRow", list, std::size(uses),
                                                   "Use_{0:D2}");
    const GamepadFamily family = GamepadFamilyTracker::Family();
    size_t index = 0;
    for (ControllerSettingsRow* row : list.GetAllInChildren<ControllerSettingsRow>(true)) {
        const Use& use = uses[index++];
        row->Show(Texts::Get(use.text), ButtonFace::Of(use.first, family), ButtonFace::Of(use.second, family));
    }
    gridButtons->Reposition();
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
}
