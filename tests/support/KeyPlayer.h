// A player with a keyboard only.
#pragma once

#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "support/UiPlayer.h"
#include "ui/framework/input/MenuKeyboard.h"

class KeyPlayer
{
public:
    KeyPlayer() : m_keyboard(Input::Add<Keyboard>()) {}

    void Press(Key key)
    {
        m_keyboard.Press(key);
        UiPlayer::RunFrames();
        m_keyboard.Release(key);
        UiPlayer::RunFrames();
    }
    void PressWithShift(Key key)
    {
        m_keyboard.Press(Key::LeftShift);
        Press(key);
        m_keyboard.Release(Key::LeftShift);
        UiPlayer::RunFrames();
    }
    /// Goes from button to button until the target is selected, and presses it.
    void Click(const SceneObject& target)
    {
        constexpr int most = 200;
        for (int i = 0; i < most && MenuKeyboard::GetInstance()->Framed() != &target; ++i) Press(Key::Tab);
        // if a banner has disappeared in the meantime, another button may be framed
        if (MenuKeyboard::GetInstance()->Framed() == &target) Press(Key::Enter);
    }

private:
    Keyboard& m_keyboard;
};
