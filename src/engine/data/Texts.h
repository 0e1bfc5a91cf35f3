// Texts for the player, by key, in the chosen language. They lie in content/texts, where each family of screens has a
// file with all languages. Main thread only.
#pragma once

#include "engine/base/Event.h"
#include "engine/data/Text.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Texts {

/// A key that no language has gives an empty text, and is reported once. A text that only the player's language lacks
/// comes in English. Right-to-left texts come in the order in which labels draw them, with lines of at most
/// `lineLength` characters (0: no new breaks).
std::string Get(std::string_view key, int lineLength = 0);
/// The text without the changes for right-to-left lines: for formats, and for texts that no label draws.
std::string GetPlain(std::string_view key);
bool Has(std::string_view key);
template <class... Args> std::string Format(std::string_view key, const Args&... args);
/// Fills a format (not a key) for the player: numbers are written as in the player's language, "2.800" or "7,5 %".
/// Texts for files, servers and developers come from Text::Format, which is the same everywhere.
template <class... Args> std::string Fill(std::string_view format, const Args&... args);
std::string FillAll(std::string_view format, std::span<const Text::Argument> arguments);

/// Names or amounts in a row, separated by the comma of the player's language.
std::string Listed(const std::vector<std::string>& parts);

/// Puts right-to-left lines into the order in which labels draw them. If the language is written from left to right,
/// the text stays unchanged.
std::string FixRightToLeft(std::string_view text, int lineLength = 0);
bool IsRightToLeft();

/// The player's language by its English name, such as "German". At first it is the device's language; the player's
/// choice is remembered.
const std::string& Language();
std::vector<std::string> Languages();
/// Chooses the language. False if there are no texts in it.
bool SetLanguage(const std::string& name);
/// The language of the device, whether or not there are texts in it.
std::string DeviceLanguage();
/// The device's language with its country, as the system writes them: "de_AT". Empty if unset. Callable from any
/// thread.
std::string DeviceLocale();

/// Adds texts from elsewhere, which replace packaged ones.
void Add(const std::string& language, const std::map<std::string, std::string>& texts);
/// Raised when every visible text must be set again, such as after a change of language.
Event<>& Changed();

template <class... Args> std::string Format(std::string_view key, const Args&... args)
{
    return FixRightToLeft(Fill(GetPlain(key), args...));
}
template <class... Args> std::string Fill(std::string_view format, const Args&... args)
{
    const std::array<Text::Argument, sizeof...(Args)> arguments{Text::Argument(args)...};
    return FillAll(format, arguments);
}

}
