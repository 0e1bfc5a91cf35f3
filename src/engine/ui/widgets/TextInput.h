// One line of text that the player types while the input is selected. Handlers of `changed` may rewrite it.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/MethodCall.h"
#include "engine/ui/pointer/PointerTarget.h"

class Label;
class Widget;
enum class Key : int;

class TextInput : public Component, public PointerTarget
{
public:
    /// Raised when an input is selected: typed text goes to it from now on.
    [[clang::no_destroy]] static inline constinit Event<TextInput&> Selected;

    Ref<Label> label;
    Ref<Label> hint; // shows while the input is empty
    Ref<Widget> caret;
    Ref<Widget> glow; // shows while the input is selected
    /// How many letters the player may type; 0: no limit. A new limit only counts for text that is typed later. Without
    /// a limit, a whole pasted book would take seconds to lay out.
    int characterLimit = 200;
    bool isPassword = false;
    MethodCall change; // called after a change; if the method has a parameter, it receives the text
    MethodCall submit;
    MethodCall cancel;
    Event<const std::string&> changed;
    Event<const std::string&> submitted;

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnFrame() override;
    void OnDeactivated() override;
    void OnSelect(bool isSelected) override;
    void OnPress(bool isPressed) override;

    const std::string& Value() const { return m_value; }
    /// Sets the text. If a handler of `changed` calls this, the handlers aren't called again.
    void SetValue(std::string value, bool notify = true);
    bool IsSelected() const { return m_isSelected; }
    void Submit();

    /// Types text at the caret, as the keyboard does.
    void Type(std::string_view text);
    void Strike(Key key);

private:
    void ListenToKeyboards();
    void Replace(size_t from, size_t to, std::string_view text);
    void Change(std::string value, size_t caret, bool notify);
    void ShowText();
    void ScrollToCaret();
    /// Distance between two positions in the text, in units.
    float WidthOf(size_t from, size_t to);

    std::string m_value;
    size_t m_caret = 0;      // the caret's position in the text, in bytes
    size_t m_firstShown = 0; // position of the first visible letter in the text, in bytes
    bool m_isSelected = false;
    bool m_isNotifying = false;
    float m_blinkSeconds = 0.0f;
    std::string m_measured; // the text whose letters were measured last
    // for each letter of m_measured, how far its right edge is from the text's left edge, in font sizes
    std::vector<float> m_ends;
    std::vector<Connection> m_keyboards;
};
