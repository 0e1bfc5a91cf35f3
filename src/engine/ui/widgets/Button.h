// Calls a method when its object is clicked, and shows how the pointer stands to it. A disabled one is grey and deaf.
// What is heard of a click is up to whoever listens to Sounded.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/MethodCall.h"
#include "engine/ui/pointer/PointerTarget.h"

#include <string>

class Sprite;
class Widget;

class Button : public Component, public PointerTarget
{
public:
    enum class Look : int
    {
        Normal,
        Hover,
        Pressed,
        Disabled
    };

    /// Before a click is handled, with the name of the sound that goes with it.
    [[clang::no_destroy]] static inline constinit Event<const std::string&> Sounded;

    MethodCall click;
    std::string sound = "Button"; // none: silence
    bool isMain = false;          // the one that its screen hopes for
    Event<> clicked;
    // What shows the look; each may be absent.
    Ref<SceneObject> body; // swells under the pointer and gives way to a press
    Ref<Widget> shine;     // lies over the button: a little light, or shade while pressed
    Ref<Sprite> plate;     // takes the sprites below where they are set, and turns grey while disabled
    std::string normalSprite, hoverSprite, pressedSprite, disabledSprite;

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnActivated() override;
    void OnFrame() override;
    void OnDeactivated() override;
    void OnHover(bool isOver) override;
    void OnPress(bool isPressed) override;
    void OnDragStart() override;
    void OnClick() override;

    Look GetLook() const;

private:
    void ShowLook(float seconds);

    bool m_isHovered = false;
    bool m_isPressed = false;
    Look m_shownLook = Look::Normal;
    float m_bodyScale = 1.0f;
    float m_shineAlpha = 0.0f;
};
