/*
 * Queues key changes and typed characters as separate events and, when they are applied, raises
 * typed and struck and keeps "anyKey" up to date.
 */
#include "engine/input/Keyboard.h"

#include "engine/data/Text.h"
#include "engine/input/Input.h"

#include <algorithm>

Keyboard::Keyboard(DeviceDescription description)
    : InputDevice("Keyboard", "", std::move(description)), m_anyKey(AddControl("anyKey", ControlKind::Button))
{
    // A key's index in m_keys is its Key number; OnEvent relies on this to turn an index back into
    // a Key.
    for (int i = 0; i < KeyCount; ++i)
        m_keys[static_cast<size_t>(i)] = &AddControl(EnumText(static_cast<Key>(i)), ControlKind::Button);
}

void Keyboard::Press(Key key) { Report(*m_keys[static_cast<size_t>(key)], {1.0f, 0.0f}); }
void Keyboard::Release(Key key) { Report(*m_keys[static_cast<size_t>(key)], {0.0f, 0.0f}); }

void Keyboard::Type(std::string_view utf8)
{
    for (char32_t character : Text::ToCharacters(utf8)) Input::Queue({.device = this, .typed = character});
}

void Keyboard::OnEvent(const InputEvent& event)
{
    if (event.typed) typed.Raise(event.typed);
    if (!event.control) return;
    bool isAnyHeld = std::any_of(m_keys.begin(), m_keys.end(), [](auto* key) { return key->IsPressed(); });
    // With two keys held, releasing one leaves "anyKey" at 1.
    SetNow(m_anyKey, {isAnyHeld ? 1.0f : 0.0f, 0.0f});
    auto key = std::find(m_keys.begin(), m_keys.end(), event.control);
    // A repeated press of a held key still finds it pressed, so struck is raised again.
    if (key != m_keys.end() && event.control->IsPressed()) struck.Raise(static_cast<Key>(key - m_keys.begin()));
}
