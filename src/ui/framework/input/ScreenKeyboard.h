// Letters to press for whoever fills in a text with a finger or a gamepad. It comes when he selects a text field, and
// goes when he selects something else or reaches for a real keyboard.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class TextInput;
class Widget;

class ScreenKeyboard : public Component
{
public:
    Ref<Widget> frame;
    Ref<SceneObject> letters;

    /// Once, when the game starts.
    static void Start();
    /// False where none is open.
    static bool Close();

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnFrame() override;
    void OnButton_Shift();
    void OnButton_Space();
    void OnButton_Delete();
    void OnButton_Done();

private:
    SceneObject& MakeLetters(const std::string& textKey);
    void Open(TextInput& input);
    void ShowLetters(bool areLarge);
    void Type(const std::string& letter);

    static inline auto& s_instance = *new Ref<ScreenKeyboard>;

    Ref<TextInput> m_input;
    Ref<SceneObject> m_small, m_large; // one of them shows
    std::vector<Connection> m_presses;
};
