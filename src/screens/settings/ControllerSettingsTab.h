// The settings' page for fingers, keys and gamepads: what they do, which gamepad is connected, what the player says
// about it. Choices count for that model; the cursor's speed for all.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

#include <vector>

class ControlRow;
class ControllerPicture;
class Gamepad;
class Grid;
class Label;
class PanelMenuSettingMultipleToggleObject;
class Slider;

class ControllerSettingsTab : public Component
{
public:
    Ref<Label> labelGestures; // for whoever points
    Ref<Label> labelStatus;
    Ref<Label> labelDetected;
    Ref<Label> labelGuessed; // what swapping is for, and what "Automatic" means there
    Ref<Grid> gridButtons;
    Ref<ControllerPicture> picture;                       // below them
    Ref<PanelMenuSettingMultipleToggleObject> toggleType; // found by itself, or one of the families
    Ref<PanelMenuSettingMultipleToggleObject> toggleSwap; // likewise, on, off
    Ref<Slider> sliderCursor;
    Ref<Label> labelCursor; // its step

    void OnType(int index);
    void OnSwap(int index);
    void OnCursorSpeed(float value);

    void OnActivated() override;
    void OnDeactivated() override { m_changes = {}; }
    void Describe(Fields& f) override;

private:
    void Refresh();
    void ShowGestures();
    void ShowType(const Gamepad* pad);
    void ShowSwap(const Gamepad* pad);
    void ShowButtons();

    std::vector<Ref<ControlRow>> m_uses;
    Connection m_changes;
};
