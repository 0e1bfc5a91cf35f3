// Lets a gamepad use menus that were made for fingers: its stick moves a cursor, which stands for the mouse. The other
// stick scrolls the list under it. It goes as soon as the mouse or a finger is used, or a fight wants the gamepad.
#pragma once

#include "engine/scene/SceneObject.h"

class VirtualCursorController : public Component
{
public:
    static VirtualCursorController* GetInstance() { return s_instance.Get(); }

    bool IsShown() const { return m_active; }
    /// Pixels from the bottom left.
    Vec2 Position() const { return m_position; }
    /// For whoever has nothing else to press. It waits while the player steers or presses.
    void LeadTo(Vec2 position);

    void OnCreated() override;
    void OnDestroyed() override;
    void OnFrame() override;
    /// Before the screens, which see where it is in this frame.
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
    // The press that woke it clicks nothing, and the gamepad may lie on either while its player uses the mouse.
    bool m_waitForSubmitRelease = false;
    bool m_waitForStickAtRest = false;
    Ref<SceneObject> m_picture;
};
