// Lets a keyboard control menus that were made for touch. Tab and the arrows move a frame from button to button; Enter
// presses the framed one, or the main button if none is framed. The frame disappears when the mouse or a finger is
// used, and on each new screen, tab or price, where the arrows go on from the last place.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/SceneObject.h"

class Keyboard;
class TextInput;
class TouchArea;

class MenuKeyboard : public Component
{
public:
    static MenuKeyboard* GetInstance() { return s_instance.Get(); }

    /// While one of these exists, the screen is still moving: Enter waits for its main button, and presses nothing
    /// else.
    struct Pause
    {
        Pause() { ++s_pauses; }
        ~Pause() { --s_pauses; }
        Pause(const Pause&) = delete;
        Pause& operator=(const Pause&) = delete;
    };
    static bool IsPaused() { return s_pauses > 0; }
    /// Null if nothing is framed.
    SceneObject* Framed() const;
    /// Called after the player has chosen something that the main button confirms. The next Enter presses that button.
    static void HasChosen();
    /// Leaves the text field. False if the player isn't typing.
    static bool LeaveText();

    void OnCreated() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void Read(const Keyboard& keyboard);
    void ReadWriting(const Keyboard& keyboard, const TextInput& input);
    bool IsBelowPopup() const;
    bool HasOpenedPopup() const;
    bool HasJustCome(const TouchArea& area) const;
    void Frame(TouchArea* area, bool isProposed = false);
    void Press();
    void TakeUp();
    void FollowCards();
    void FollowPopups();
    void Step(int places);
    void Go(Vec2 way);
    bool MoveSlider(Vec2 way) const;
    bool Leaf(Vec2 way);
    TouchArea* NextInLists(Vec2 way, bool& hasScrolled) const;
    void Show();
    void ShowCost(Vec2 low, Vec2 high) const;

    static inline auto& s_instance = *new Ref<MenuKeyboard>;
    static inline int s_pauses = 0;

    Ref<TouchArea> m_framed;
    double m_framedAt = 0.0;   // in unscaled seconds
    bool m_isProposed = false; // whether Enter has framed the button, and not the player's choice
    // the button that Enter has pressed on the screen; a popup that opens then is what the player wanted
    Ref<TouchArea> m_pressed;
    bool m_isCovered = false;   // whether a popup is there
    bool m_hasPointed = false;  // whether a pointer has opened it
    bool m_hasGoneBack = false; // whether Escape was pressed last
    bool m_isAwaited = false;   // whether a press of Enter waits for the main button of the present screen
    Ref<TouchArea> m_ledHere;   // the button that was framed on the previous screen or tab
    Ref<TouchArea> m_below;     // the button that was framed before a popup covered it
    Connections m_listening;
    bool m_isWriting = false; // whether the last key was typed into a text field
    Ref<SceneObject> m_picture;
};
