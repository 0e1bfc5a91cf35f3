// Lets a gamepad control menus that were made for touch. One stick moves a cursor that acts like a mouse, the other one
// scrolls the list under it. The cursor disappears when the mouse or a finger is used, or when a fight needs the
// gamepad.
#pragma once

#include "engine/scene/SceneObject.h"

class VirtualCursorController : public Component
{
public:
    static VirtualCursorController* GetInstance() { return s_instance.Get(); }

    bool IsShown() const { return m_active; }
    /// Returns the cursor's position in pixels, from the bottom left corner of the window.
    Vec2 Position() const { return m_position; }
    /// Moves the cursor to this position, where the only widget is that can be pressed. Does nothing while the player
    /// moves the cursor or presses a button.
    void LeadTo(Vec2 position);

    void OnCreated() override;
    void OnDestroyed() override;
    void OnFrame() override;
    /// Runs before the screens, so that they see the cursor's position in this frame.
    int ExecutionOrder() const override { return -1000; }
    void Describe(Fields& f) override;

private:
    void Activate(bool isSubmitHeld);
    void Deactivate();
    void Move(Vec2 stick);
    void Scroll() const;
    void Show();

    static inline auto& s_instance = *new Ref<VirtualCursorController>;

    bool m_active = false;
    bool m_hasPosition = false;
    Vec2 m_position{0.0f};
    bool m_pressed = false;
    // Whether the button or stick that has shown the cursor must be released before it has another effect. Something
    // may just lie on the gamepad while the player uses the mouse.
    bool m_waitForSubmitRelease = false;
    bool m_waitForStickAtRest = false;
    Ref<SceneObject> m_picture;
};
