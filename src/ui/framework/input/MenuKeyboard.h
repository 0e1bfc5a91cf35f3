// Lets a keyboard use menus that were made for fingers. Tab and the arrows frame one button after another, Enter
// presses the framed one, or the golden one while none is framed. The frame goes as soon as the mouse or a finger is
// used, and with each new screen, tab or price, where arrows go on from what led there.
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

    /// While one lives, the screen still moves: Enter waits for its golden button and looks at nothing else.
    struct Pause
    {
        Pause() { ++s_pauses; }
        ~Pause() { --s_pauses; }
        Pause(const Pause&) = delete;
        Pause& operator=(const Pause&) = delete;
    };
    static bool IsPaused() { return s_pauses > 0; }
    /// Null while there is none.
    SceneObject* Framed() const;
    /// The player has chosen something that a golden button confirms: the next Enter presses that one.
    static void HasChosen();
    /// False where he writes nothing.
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
    double m_framedAt = 0.0;    // in unscaled seconds
    bool m_isProposed = false;  // by Enter: he hasn't chosen it
    Ref<TouchArea> m_pressed;   // on the screen, by Enter: what opens then is what he wanted
    bool m_hasGoneBack = false; // by Escape, and pressed nothing since
    bool m_isAwaited = false;   // by an Enter: the screen on which it counts
    Ref<TouchArea> m_ledHere;   // was framed, on the screen or tab before
    Ref<TouchArea> m_below;     // was framed, before a popup came over it
    Connections m_listening;
    bool m_isWriting = false; // what was struck went into a text
    Ref<SceneObject> m_picture;
};
