/*
 * Fills one row of the settings from a Setting and passes presses and slider moves on to the
 * callbacks that came with it. Show has to run with a turn callback before the row can be pressed,
 * as the press calls it unconditionally.
 */
#include "screens/settings/SettingSwitchObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/settings/PanelMenuSettingsToggleObject.h"

LISTED_COMPONENT(SettingSwitchObject);

void SettingSwitchObject::Describe(Fields& f)
{
    MEMBERS(f, labelName, toggle, sliderVolume, &SettingSwitchObject::OnButton_Turn, &SettingSwitchObject::OnVolume);
    SKIPPED(f, m_turn, m_setVolume);
}

void SettingSwitchObject::Show(Setting setting, bool instant)
{
    toggle->Object().SetName(std::move(setting.name));
    constexpr int wide = 420, besideSlider = 214; // units
    labelName->SetWidth(setting.volume ? besideSlider : wide);
    labelName->SetText(setting.text);
    toggle->Toggle(setting.isOn, instant);
    m_turn = std::move(setting.turn);
    m_setVolume = std::move(setting.setVolume);
    sliderVolume->Object().SetActive(setting.volume.has_value());
    // A sound that is off shows an empty slider whatever its stored volume: with isOn false and a
    // volume of 0.8, the slider stands at 0.
    sliderVolume->SetValue(setting.isOn ? setting.volume.value_or(0.0f) : 0.0f, false);
}

void SettingSwitchObject::OnButton_Turn()
{
    const std::function<void()> turn = m_turn; // a copy, since the row is filled again during the call
    turn();
}

void SettingSwitchObject::OnVolume(float volume)
{
    const std::function<void(float)> setVolume = m_setVolume; // a copy, for the same reason
    if (setVolume) setVolume(volume);
}
