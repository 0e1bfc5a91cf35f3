// Lets a keyboard control menus that were made for touch. Tab and the arrows move a frame from button to button. Enter
// presses the framed button, or the main button if none is framed. The frame disappears when the mouse or a finger is
// used, when a new screen or tab opens, and when a price changes. The arrows then go on from the last framed place.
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

    /// While one of these exists, the screen is still moving: Enter waits for the screen's main button, and presses
    /// nothing else.
    struct Pause
    {
        Pause() { ++s_pauses; }
        ~Pause() { --s_pauses; }
        Pause(const Pause&) = delete;
        Pause& operator=(const Pause&) = delete;
    };
    static bool IsPaused() { return s_pauses > 0; }
    /// Returns the framed button; null if nothing is framed.
    SceneObject* Framed() const;
    /// Called after the player has chosen something that the main button confirms. The next Enter presses that button.
    static void FrameMainButton();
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
    void FrameButton(TouchArea* area, bool isProposed = false);
    void PressFramed();
    void FrameLedButton();
    void MoveFrameToVisibleCard();
    void NoticeOpenedPopups();
    void FrameNextInOrder(int places);
    void MoveFrame(Vec2 way);
    bool MoveSlider(Vec2 way) const;
    bool TurnPopupsPage(Vec2 way);
    TouchArea* NextInLists(Vec2 way, bool& hasScrolled) const;
    void Show();
    void ShowCost(Vec2 low, Vec2 high) const;

    static inline auto& s_instance = *new Ref<MenuKeyboard>;
    static inline int s_pauses = 0;

    Ref<TouchArea> m_framed;
    double m_framedAt = 0.0;   // when the button was framed, in unscaled seconds
    bool m_isProposed = false; // whether Enter has framed the button by itself, rather than the player by the arrows
    // the last button that was pressed with Enter; if a popup opens after that, the player wanted to open it
    Ref<TouchArea> m_pressed;
    bool m_isCovered = false;   // whether a popup is open
    bool m_hasPointed = false;  // whether the player has opened the present popup with a pointer
    bool m_hasGoneBack = false; // whether the player's last key was Escape
    bool m_isAwaited = false;   // whether a press of Enter waits for the main button of the present screen
    Ref<TouchArea> m_ledHere;   // the button that was framed on the previous screen or tab
    Ref<TouchArea> m_below;     // the button that was framed before a popup covered it
    Connections m_listening;
    bool m_isWriting = false; // whether the last key was typed into a text field
    Ref<SceneObject> m_picture;
};
