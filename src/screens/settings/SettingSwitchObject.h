// The row of a setting that is on or off. A press anywhere on the row changes the setting.
#pragma once

#include "engine/scene/Component.h"

#include <functional>
#include <string>

class Label;
class PanelMenuSettingsToggleObject;

class SettingSwitchObject : public Component
{
public:
    Ref<Label> labelName;
    Ref<PanelMenuSettingsToggleObject> toggle;

    struct Setting
    {
        std::string name; // name of the switch's object, by which tests find it
        std::string text;
        bool isOn = false;
        std::function<void()> turn;
    };
    void Show(Setting setting, bool instant);

    void Describe(Fields& f) override;
    void OnButton_Turn();

private:
    std::function<void()> m_turn;
};
