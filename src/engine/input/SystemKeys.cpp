#include "engine/input/SystemKeys.h"

#include <SDL.h>

#include <algorithm>
#include <array>

namespace {

/// A range of keys whose codes run in the same order in the system and in the game.
struct KeyRange
{
    SDL_Scancode first, last;
    Key key;
};
constexpr std::array keyRanges{
    KeyRange{SDL_SCANCODE_A, SDL_SCANCODE_Z, Key::A},
    KeyRange{SDL_SCANCODE_1, SDL_SCANCODE_9, Key::Digit1},
    KeyRange{SDL_SCANCODE_0, SDL_SCANCODE_0, Key::Digit0},
    KeyRange{SDL_SCANCODE_F1, SDL_SCANCODE_F12, Key::F1},
    KeyRange{SDL_SCANCODE_KP_1, SDL_SCANCODE_KP_9, Key::Numpad1},
    KeyRange{SDL_SCANCODE_KP_0, SDL_SCANCODE_KP_0, Key::Numpad0},
};
constexpr std::array singleKeys{
    std::pair{SDL_SCANCODE_SPACE, Key::Space},
    std::pair{SDL_SCANCODE_RETURN, Key::Enter},
    std::pair{SDL_SCANCODE_TAB, Key::Tab},
    std::pair{SDL_SCANCODE_BACKSPACE, Key::Backspace},
    std::pair{SDL_SCANCODE_ESCAPE, Key::Escape},
    std::pair{SDL_SCANCODE_APOSTROPHE, Key::Quote},
    std::pair{SDL_SCANCODE_COMMA, Key::Comma},
    std::pair{SDL_SCANCODE_MINUS, Key::Minus},
    std::pair{SDL_SCANCODE_PERIOD, Key::Period},
    std::pair{SDL_SCANCODE_SLASH, Key::Slash},
    std::pair{SDL_SCANCODE_SEMICOLON, Key::Semicolon},
    std::pair{SDL_SCANCODE_EQUALS, Key::Equals},
    std::pair{SDL_SCANCODE_LEFTBRACKET, Key::LeftBracket},
    std::pair{SDL_SCANCODE_BACKSLASH, Key::Backslash},
    std::pair{SDL_SCANCODE_RIGHTBRACKET, Key::RightBracket},
    std::pair{SDL_SCANCODE_GRAVE, Key::Backquote},
    std::pair{SDL_SCANCODE_UP, Key::UpArrow},
    std::pair{SDL_SCANCODE_DOWN, Key::DownArrow},
    std::pair{SDL_SCANCODE_RIGHT, Key::RightArrow},
    std::pair{SDL_SCANCODE_LEFT, Key::LeftArrow},
    std::pair{SDL_SCANCODE_INSERT, Key::Insert},
    std::pair{SDL_SCANCODE_DELETE, Key::Delete},
    std::pair{SDL_SCANCODE_HOME, Key::Home},
    std::pair{SDL_SCANCODE_END, Key::End},
    std::pair{SDL_SCANCODE_PAGEUP, Key::PageUp},
    std::pair{SDL_SCANCODE_PAGEDOWN, Key::PageDown},
    std::pair{SDL_SCANCODE_KP_PERIOD, Key::NumpadPeriod},
    std::pair{SDL_SCANCODE_KP_DIVIDE, Key::NumpadDivide},
    std::pair{SDL_SCANCODE_KP_MULTIPLY, Key::NumpadMultiply},
    std::pair{SDL_SCANCODE_KP_MINUS, Key::NumpadMinus},
    std::pair{SDL_SCANCODE_KP_PLUS, Key::NumpadPlus},
    std::pair{SDL_SCANCODE_KP_ENTER, Key::NumpadEnter},
    std::pair{SDL_SCANCODE_CAPSLOCK, Key::CapsLock},
    std::pair{SDL_SCANCODE_LSHIFT, Key::LeftShift},
    std::pair{SDL_SCANCODE_RSHIFT, Key::RightShift},
    std::pair{SDL_SCANCODE_LCTRL, Key::LeftCtrl},
    std::pair{SDL_SCANCODE_RCTRL, Key::RightCtrl},
    std::pair{SDL_SCANCODE_LALT, Key::LeftAlt},
    std::pair{SDL_SCANCODE_RALT, Key::RightAlt},
    std::pair{SDL_SCANCODE_LGUI, Key::LeftMeta},
    std::pair{SDL_SCANCODE_RGUI, Key::RightMeta},
    std::pair{SDL_SCANCODE_APPLICATION, Key::ContextMenu},
    std::pair{SDL_SCANCODE_PRINTSCREEN, Key::PrintScreen},
};

}

std::optional<Key> SystemKeys::KeyOf(int code)
{
    for (const KeyRange& range : keyRanges)
        if (code >= range.first && code <= range.last)
            return static_cast<Key>(static_cast<int>(range.key) + code - range.first);
    for (auto [known, key] : singleKeys)
        if (known == code) return key;
    return std::nullopt;
}

static SDL_Scancode CodeOf(Key key)
{
    for (const KeyRange& range : keyRanges) {
        const int along = static_cast<int>(key) - static_cast<int>(range.key);
        if (along >= 0 && along <= range.last - range.first) return static_cast<SDL_Scancode>(range.first + along);
    }
    const auto found = std::ranges::find(singleKeys, key, &std::pair<SDL_Scancode, Key>::second);
    return found == singleKeys.end() ? SDL_SCANCODE_UNKNOWN : found->first;
}

/// Returns the label of a key. Without a window, the player's keyboard is unknown, and an English one is assumed.
std::string SystemKeys::PrintedOn(Key key)
{
    if (key == Key::Escape) return "Esc";
    const std::string own = SDL_GetKeyName(SDL_GetKeyFromScancode(CodeOf(key)));
    return own.empty() ? SDL_GetScancodeName(CodeOf(key)) : own;
}
