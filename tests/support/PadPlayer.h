// A player with a gamepad: moves the menus' cursor with the stick, and presses buttons.
#pragma once

#include "engine/input/Gamepad.h"
#include "engine/input/Input.h"
#include "engine/ui/UiRoot.h"
#include "support/UiPlayer.h"
#include "ui/framework/input/VirtualCursorController.h"

class PadPlayer
{
public:
    PadPlayer() : m_pad(Input::Add<Gamepad>("Gamepad", DeviceDescription{.interfaceName = "HID"})) {}

    void Press(std::string_view button)
    {
        for (float held : {1.0f, 0.0f}) {
            m_pad.Report(button, held);
            UiPlayer::RunFrames(3);
        }
    }
    void MoveTo(const SceneObject& object) { MoveTo(UiRoot::WorldToScreen(object.Position())); }
    /// Moves the cursor to this point with the stick, more slowly when it is near.
    void MoveTo(Vec2 target)
    {
        const VirtualCursorController& cursor = *VirtualCursorController::GetInstance();
        for (int frame = 0; frame < 600 && (!cursor.IsShown() || glm::distance(cursor.Position(), target) > 5.0f);
             ++frame) {
            const Vec2 way = target - cursor.Position();
            m_pad.Report("leftStick", glm::length(way) > 100.0f ? glm::normalize(way)
                                                                : way / 100.0f + way / glm::length(way) * 0.1f);
            UiPlayer::RunFrames();
        }
        m_pad.Report("leftStick", Vec2(0.0f));
        UiPlayer::RunFrames(2);
    }
    void Click(const SceneObject& object)
    {
        MoveTo(object);
        Press("buttonSouth");
    }

    Gamepad& Pad() const { return m_pad; }

private:
    Gamepad& m_pad;
};
