// An on-screen keyboard for players who use a finger or a gamepad. It opens when a text field is selected, and closes
// when something else is selected or a real keyboard is used.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class Button;
class TextInput;
class Widget;

class ScreenKeyboard : public Component
{
public:
    Ref<Widget> frame;
    Ref<SceneObject> letters;

    /// Must be called once, when the game starts.
    static void Start();
    /// Closes the keyboard. False if none is open.
    static bool Close();

    void Describe(Fields& f) override;
    void OnFrame() override;
    void OnButton_Shift();
    void OnButton_Space();
    void OnButton_Delete();
    void OnButton_Done();

private:
    void Open(TextInput& input);
    void ShowLetters(bool areLarge);
    Button& KeyAt(size_t index);
    void Type(const std::string& letter);

    static inline auto& s_instance = *new Ref<ScreenKeyboard>;

    Ref<TextInput> m_input;
    std::vector<Ref<Button>> m_keys; // the keys, row by row
    std::vector<Connection> m_presses;
    bool m_areLarge = false;
};
