// The page of the settings for touch, keyboard and gamepads: what the controls do, which gamepad is connected, and the
// player's choices for the gamepad. These choices apply to all gamepads of the same model; the cursor's speed applies
// to every gamepad.
#pragma once

#include "engine/base/Connections.h"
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
    Ref<Label> labelGestures; // gestures for touch or mouse
    Ref<Label> labelStatus;
    Ref<Label> labelDetected;
    Ref<Label> labelGuessed; // explains what swapping the buttons does, and what "Automatic" means for this gamepad
    Ref<Grid> gridButtons;
    Ref<ControllerPicture> picture; // picture of the gamepad with the meaning of its buttons
    // the kind of gamepad: recognised automatically, or chosen by the player
    Ref<PanelMenuSettingMultipleToggleObject> toggleType;
    Ref<PanelMenuSettingMultipleToggleObject> toggleSwap; // swapped buttons: automatic, on or off
    Ref<Slider> sliderCursor;
    Ref<Label> labelCursor; // the cursor's speed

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
    Connections m_changes;
};
