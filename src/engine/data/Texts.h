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

/// Returns the text with this key in the player's language, or else in English. If English lacks it, too, returns an
/// empty text, and reports the key once. Right-to-left texts come as FixRightToLeft returns them.
std::string Get(std::string_view key, int lineLength = 0);
/// Like Get, but without the marks and line breaks for right-to-left labels: for formats, and for texts that no label
/// draws.
std::string GetPlain(std::string_view key);
bool Has(std::string_view key);
template <class... Args> std::string Format(std::string_view key, const Args&... args);
/// Fills a format (not a key) for the player: numbers are written as in the player's language, "2.800" or "7,5 %".
/// Texts for files, servers and developers come from Text::Format, which is the same everywhere.
template <class... Args> std::string Fill(std::string_view format, const Args&... args);
std::string FillAll(std::string_view format, std::span<const Text::Argument> arguments);

/// Names or amounts in a row, separated by the comma of the player's language.
std::string Listed(const std::vector<std::string>& parts);

/// Prepares a right-to-left text for labels: adds a mark to each line, so that it runs from right to left even if it
/// begins with a Latin name, and breaks lines after at most `lineLength` characters (0: no new line breaks). Other
/// texts stay unchanged.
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

/// Adds texts that aren't packaged, such as downloaded ones. They replace packaged texts with the same keys.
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
