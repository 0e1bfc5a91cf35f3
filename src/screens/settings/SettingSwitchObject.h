// The row of a setting that is on or off. A press anywhere on the row changes the setting. Sounds have a slider for
// their volume, too.
#pragma once

#include "engine/scene/Component.h"

#include <functional>
#include <optional>
#include <string>

class Label;
class PanelMenuSettingsToggleObject;
class Slider;

class SettingSwitchObject : public Component
{
public:
    Ref<Label> labelName;
    Ref<PanelMenuSettingsToggleObject> toggle;
    Ref<Slider> sliderVolume;

    struct Setting
    {
        std::string name; // name of the switch's object, by which tests find it
        std::string text;
        bool isOn = false;
        std::function<void()> turn;
        std::optional<float> volume = {}; // from 0 to 1, for sounds only
        std::function<void(float)> setVolume = {};
    };
    void Show(Setting setting, bool instant);

    void Describe(Fields& f) override;
    void OnButton_Turn();
    void OnVolume(float volume);

private:
    std::function<void()> m_turn;
    std::function<void(float)> m_setVolume;
};
