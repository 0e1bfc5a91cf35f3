#include "engine/ui/widgets/TextInput.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/input/Clipboard.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/input/SystemKeys.h"
#include "engine/render/Window.h"
#include "engine/scene/Time.h"
#include "engine/ui/UiMirror.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/text/ShapedText.h"
#include "engine/ui/text/TextLayout.h"
#include "engine/ui/widgets/Label.h"

#include <algorithm>
#include <cmath>

// --- Steps over whole characters of UTF-8

static bool IsInside(const std::string& text, size_t at)
{
    return at < text.size() && (static_cast<unsigned char>(text[at]) & 0xC0) == 0x80;
}
static size_t Before(const std::string& text, size_t at)
{
    if (at > 0) --at;
    while (at > 0 && IsInside(text, at)) --at;
    return at;
}
static size_t After(const std::string& text, size_t at)
{
    if (at < text.size()) ++at;
    while (IsInside(text, at)) ++at;
    return at;
}

/// The input whose whole text is selected: typing replaces it. Only one input can be selected at a time.
static Ref<TextInput>& Marked()
{
    static auto& marked = *new Ref<TextInput>;
    return marked;
}

void TextInput::Describe(Fields& f)
{
    MEMBERS(f, label, hint, caret, glow, characterLimit, isPassword, change, submit, cancel);
    f("value", m_value);
    SKIPPED(f, changed, submitted, m_caret, m_firstShown, m_isSelected, m_isNotifying, m_blinkSeconds, m_measured,
            m_ends, m_keyboards);
}

void TextInput::OnCreated()
{
    if (label) label->SetMarkup(false); // no markup, since players may type brackets
    m_caret = m_value.size();
    ShowText();
}

/// Deselects the input. If it stayed selected, the player couldn't select it once it is active again.
void TextInput::OnDeactivated()
{
    if (UiPointer::Selected() == &Object()) UiPointer::Select(nullptr);
    OnSelect(false);
}

void TextInput::OnSelect(bool isSelected)
{
    if (m_isSelected == isSelected) return;
    m_isSelected = isSelected && IsEnabled();
    Marked() = nullptr;
    m_blinkSeconds = 0.0f;
    m_caret = m_value.size();
    ListenToKeyboards();
    ShowText();
    Window::ExpectText(m_isSelected);
    if (m_isSelected) Selected.Raise(*this);
}

/// Whether something lies over the input, so that typed text isn't meant for the input. Things that disappear by
/// themselves don't count.
static bool IsCovered(const SceneObject& object)
{
    const TouchArea* area = object.Get<TouchArea>();
    const Vec3 middle = object.ToWorld(Vec3(area ? area->center : Vec2(0.0f), 0.0f));
    const SceneObject* top = UiPointer::ObjectAt(UiRoot::WorldToScreen(middle), false);
    return top && !top->IsBelow(object);
}

/// Listens to all keyboards while the input is selected. Escape isn't handled here: the code that leads back to the
/// last screen decides what it means.
void TextInput::ListenToKeyboards()
{
    m_keyboards.clear();
    if (!m_isSelected) return;
    auto type = [this](char32_t typed) {
        if (!IsCovered(Object())) Type(Text::FromCharacters({&typed, 1}));
    };
    auto strike = [this](Key key) {
        if (key != Key::Escape && !IsCovered(Object())) Strike(key);
    };
    for (Keyboard* keyboard : Input::All<Keyboard>()) {
        m_keyboards.push_back(keyboard->typed.Connect(type));
        m_keyboards.push_back(keyboard->struck.Connect(strike));
    }
    m_keyboards.push_back(Input::DeviceChanged().Connect([this](InputDevice&, DeviceChange) { ListenToKeyboards(); }));
}

void TextInput::OnFrame()
{
    constexpr float blinkSeconds = 1.06f, markAlpha = 0.35f;
    if (!caret) return;
    m_blinkSeconds = std::fmod(m_blinkSeconds + Time::UnscaledDelta(), blinkSeconds);
    const bool isLit = m_isSelected && m_blinkSeconds < blinkSeconds * 0.5f;
    caret->SetAlpha(Marked() == this ? markAlpha : isLit ? 1.0f : 0.0f);
}

// --- The text

void TextInput::SetValue(std::string value, bool notify)
{
    bool isAtEnd = m_caret == m_value.size();
    size_t caret = isAtEnd ? value.size() : std::min(m_caret, value.size());
    while (IsInside(value, caret)) --caret;
    Change(std::move(value), caret, notify);
}

void TextInput::Replace(size_t from, size_t to, std::string_view text)
{
    if (Marked() == this) {
        from = 0;
        to = m_value.size();
        Marked() = nullptr;
        ShowText();
    }
    std::string value = m_value;
    value.replace(from, to - from, text);
    Change(std::move(value), from + text.size(), true);
}

void TextInput::Change(std::string value, size_t caret, bool notify)
{
    if (value == m_value) return;
    m_value = std::move(value);
    m_caret = caret;
    if (Marked() == this) Marked() = nullptr;
    ShowText();
    if (!notify || m_isNotifying) return;
    struct Notifying // resets m_isNotifying, even if a handler throws an exception
    {
        explicit Notifying(bool& flag) : isNotifying(flag) { isNotifying = true; }
        ~Notifying() { isNotifying = false; }
        bool& isNotifying;
    } notifying(m_isNotifying);
    Ref<TextInput> self = this;
    changed.Raise(std::string(m_value));
    if (self) change.Send(*this, m_value);
}

void TextInput::Type(std::string_view text)
{
    std::string accepted;
    const auto kept = static_cast<int>(Marked() == this ? 0 : Text::Length(m_value));
    int room = characterLimit > 0 ? characterLimit - kept : INT32_MAX;
    std::string all(text);
    for (size_t at = 0; at < all.size() && room > 0; at = After(all, at)) {
        if (static_cast<unsigned char>(all[at]) < 0x20 || all[at] == 0x7F) continue;
        accepted.append(all, at, After(all, at) - at);
        --room;
    }
    if (!accepted.empty()) Replace(m_caret, m_caret, accepted);
}

static bool IsControlHeld()
{
    auto isHeld = [](Keyboard* keyboard) {
        return keyboard->Get(Key::LeftCtrl).IsPressed() || keyboard->Get(Key::RightCtrl).IsPressed();
    };
    std::vector<Keyboard*> keyboards = Input::All<Keyboard>();
    return std::any_of(keyboards.begin(), keyboards.end(), isHeld);
}

/// With Ctrl, a key counts by its letter on the player's own keyboard, whose A may lie elsewhere.
static Key KeyForShortcut(Key key)
{
    const std::string letter = Text::ToLower(SystemKeys::PrintedOn(key));
    const bool isLatin = letter.size() == 1 && letter[0] >= 'a' && letter[0] <= 'z';
    return isLatin ? EnumFrom<Key>(letter).value_or(key) : key;
}

static bool IsRightToLeft(const std::string& text, const Label& label)
{
    TextLayout layout;
    layout.SetText(text, false, label.FontName(), true);
    return layout.IsRightToLeft();
}

void TextInput::Strike(Key key)
{
    m_blinkSeconds = 0.0f;
    switch (IsControlHeld() ? KeyForShortcut(key) : key) {
    case Key::A:
        if (!IsControlHeld() || m_value.empty()) return;
        Marked() = this;
        return ShowText();
    case Key::C:
        if (IsControlHeld() && Marked() == this && !isPassword) Clipboard::SetText(m_value);
        return;
    case Key::V:
        if (IsControlHeld()) Type(Clipboard::Text());
        return;
    case Key::Backspace:
        return Replace(Before(m_value, m_caret), m_caret, "");
    case Key::Delete:
        return Replace(m_caret, After(m_value, m_caret), "");
    case Key::LeftArrow:
    case Key::RightArrow:
    case Key::Home:
    case Key::End: {
        Marked() = nullptr;
        const bool isTurned = label && IsRightToLeft(m_value, *label);
        const Key back = isTurned ? Key::RightArrow : Key::LeftArrow, on = isTurned ? Key::LeftArrow : Key::RightArrow;
        m_caret = key == back        ? Before(m_value, m_caret)
                  : key == on        ? After(m_value, m_caret)
                  : key == Key::Home ? 0
                                     : m_value.size();
        return ShowText();
    }
    case Key::Enter:
    case Key::NumpadEnter:
        return Submit();
    case Key::Escape: {
        Ref<TextInput> self = this;
        UiPointer::Select(nullptr);
        if (self) cancel.Send(*this, m_value);
        return;
    }
    default:
        return;
    }
}

void TextInput::Submit()
{
    Ref<TextInput> self = this;
    submitted.Raise(std::string(m_value));
    if (self) submit.Send(*this, m_value);
}

// --- How it shows

static std::string Hidden(std::string_view text) { return std::string(Text::Length(text), '*'); }

/// Whether the text begins at the same edge as the label. A label begins at the left or, if it is mirrored, at the
/// right; so does a text, depending on its language.
static bool ReadsFromStart(const Label& label)
{
    return IsRightToLeft(label.Text(), label) == UiMirror::Turns(label.Object());
}

void TextInput::ShowText()
{
    if (!label) return;
    ScrollToCaret();
    std::string shown = m_value.substr(m_firstShown);
    label->SetText(isPassword ? Hidden(shown) : shown);
    if (hint) hint->SetAlpha(m_value.empty() && !m_isSelected ? 1.0f : 0.0f);
    if (glow) glow->SetAlpha(m_isSelected ? 1.0f : 0.0f);
    if (!caret || !m_isSelected) return;

    // The caret widens to cover selected text.
    const bool isMarked = Marked() == this;
    float before = WidthOf(m_firstShown, isMarked ? m_value.size() : m_caret);
    const float marked = isMarked ? std::min(before, static_cast<float>(label->Width())) : 0.0f;
    if (!ReadsFromStart(*label)) before = label->PrintedSize().x - before;
    Vec3 place = caret->Object().LocalPosition();
    place.x = label->Object().LocalPosition().x + label->LocalBounds().x + (isMarked ? marked * 0.5f : before);
    caret->Object().SetLocalPosition(place);
    caret->Object().SetLocalScale({isMarked ? marked / static_cast<float>(caret->Width()) : 1.0f, 1.0f, 1.0f});
    const float foot = static_cast<float>(caret->Height()) * -0.5f;
    Window::PlaceText(UiRoot::WorldToScreen(caret->Object().ToWorld({0.0f, foot, 0.0f})));
}

/// Chooses which part of the text is visible. A label that clips shows the part around the caret; other labels shrink
/// their letters to show everything.
void TextInput::ScrollToCaret()
{
    m_firstShown = m_isSelected ? std::min(m_firstShown, m_caret) : 0;
    if (!m_isSelected || label->GetOverflow() != Overflow::Clamp) return;
    auto room = static_cast<float>(label->Width());
    // Measures backwards from the caret, so that a long pasted text isn't measured letter by letter.
    size_t first = m_caret;
    while (first > m_firstShown && WidthOf(Before(m_value, first), m_caret) <= room) first = Before(m_value, first);
    m_firstShown = first;
    // After letters were deleted, earlier ones become visible again.
    while (m_firstShown > 0 && WidthOf(Before(m_value, m_firstShown), m_value.size()) <= room)
        m_firstShown = Before(m_value, m_firstShown);
}

/// Returns the width of a part of the text. It is measured within the whole text, since letters that join their
/// neighbours look different alone.
float TextInput::WidthOf(size_t from, size_t to)
{
    const std::string all = isPassword ? Hidden(m_value) : m_value;
    if (m_ends.empty() || m_measured != all) {
        ShapedText shaped;
        shaped.Set(all, false, label->FontName(), true);
        m_measured = all;
        m_ends.assign(1, 0.0f);
        for (const ShapedText::Character& letter : shaped.Characters())
            m_ends.push_back(m_ends.back() + letter.advance);
    }
    const auto end = [&](size_t at) {
        return m_ends[std::min(Text::Length(m_value.substr(0, at)), m_ends.size() - 1)];
    };
    return (end(to) - end(from)) * label->PrintedFontSize() / Fonts::LineEms;
}

/// Puts the caret between the two letters that were touched.
void TextInput::OnPress(bool isPressed)
{
    if (!isPressed || !m_isSelected || !label) return;
    Window::ExpectText(true); // asks again for the system's on-screen keyboard, which may have been closed
    Selected.Raise(*this);
    float touched = label->Object().ToLocal(UiPointer::WorldPosition()).x - label->LocalBounds().x;
    if (!ReadsFromStart(*label)) touched = label->PrintedSize().x - touched;
    Marked() = nullptr;
    m_caret = m_firstShown;
    for (size_t at = m_firstShown; at < m_value.size();) {
        size_t next = After(m_value, at);
        if ((WidthOf(m_firstShown, at) + WidthOf(m_firstShown, next)) * 0.5f >= touched) break;
        m_caret = at = next;
    }
    ShowText();
}
