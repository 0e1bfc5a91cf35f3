// Calls a method when its object is clicked, and shows whether the pointer is over it or presses it. A disabled button
// is grey and ignores clicks. The listener of Sounded plays the click's sound.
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

    /// Raised before a click is handled, with the name of its sound.
    [[clang::no_destroy]] static inline constinit Event<const std::string&> Sounded;

    MethodCall click;
    std::string sound = "Button"; // empty: no sound
    bool isMain = false;          // the button that the player most likely wants on its screen
    Event<> clicked;
    // Objects that show the button's look; each may be absent.
    Ref<SceneObject> body; // swells under the pointer and gives way to a press
    Ref<Widget> shine;     // lies over the button: a little light, or shade while pressed
    Ref<Sprite> plate; // shows normalSprite, hoverSprite and so on, if they are set; grey while the button is disabled
    std::string normalSprite, hoverSprite, pressedSprite, disabledSprite;

    /// Also changes the look of a hidden button, so that it appears with the right one.
    void SetEnabled(bool isEnabled);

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
