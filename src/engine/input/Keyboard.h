// A keyboard: one control for each key ("escape", "a", "1", "numpad1", "leftShift"), and "anyKey".
#pragma once

#include "engine/base/Event.h"
#include "engine/input/InputDevice.h"
#include "engine/input/Key.h"

#include <array>

class Keyboard : public InputDevice
{
public:
    explicit Keyboard(DeviceDescription description = {});

    const InputControl& Get(Key key) const { return *m_keys[static_cast<size_t>(key)]; }
    const InputControl& AnyKey() const { return m_anyKey; }

    // Raised for each typed character, for text fields.
    Event<char32_t> typed;
    /// Raised when a key is pressed, and again at the system's rate while it is held.
    Event<Key> struck;

    // These functions report what happens to the keyboard. SystemDevices and tests call them.
    void Press(Key key);
    void Release(Key key);
    void Type(std::string_view utf8);

protected:
    void OnEvent(const InputEvent& event) override;

private:
    InputControl& m_anyKey;
    std::array<InputControl*, KeyCount> m_keys;
};
