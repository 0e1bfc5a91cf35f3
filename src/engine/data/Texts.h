// What the player reads, by key, in the language that he chose. The texts lie in content/texts: what many screens share
// in English.json, what belongs to a family of them in English/Inbox.json, and so on for each language. Main thread
// only.
#pragma once

#include "engine/base/Event.h"
#include "engine/data/Text.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Texts {

/// Empty, and reported once, when no language has the key. A text that is only missing from the player's language comes
/// in English. Right-to-left texts come as labels draw them, in lines of that many characters at most (0: as they are).
std::string Get(std::string_view key, int lineLength = 0);
/// Without the fix for right-to-left lines: for formats, and for what isn't drawn by a label.
std::string GetPlain(std::string_view key);
bool Has(std::string_view key);
template <class... Args> std::string Format(std::string_view key, const Args&... args);
/// A format, not a key, for what the player reads: numbers are written as in his language, "2.800" or "7,5 %". What
/// files, servers and developers read comes from Text::Format, which is the same everywhere.
template <class... Args> std::string Fill(std::string_view format, const Args&... args);
std::string FillAll(std::string_view format, std::span<const Text::Argument> arguments);

/// Names or amounts in a row, with the comma of the player's language between them.
std::string Listed(const std::vector<std::string>& parts);

/// Nothing changes while the language is written from left to right.
std::string FixRightToLeft(std::string_view text, int lineLength = 0);
bool IsRightToLeft();

/// By their English names: "English", "German". The first choice is the device's language; a later one is remembered.
const std::string& Language();
std::vector<std::string> Languages();
/// False when there are no texts in that language.
bool SetLanguage(const std::string& name);
/// The language of the device, whether or not there are texts in it.
std::string DeviceLanguage();
/// The same with its country, as the system writes them: "de_AT". Empty when nothing is set. From any thread.
std::string DeviceLocale();

/// Adds texts from elsewhere, which replace packaged ones.
void Add(const std::string& language, const std::map<std::string, std::string>& texts);
/// Every visible text is to be set again.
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
