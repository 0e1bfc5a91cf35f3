// Rules for players' names, and for what players say to each other.
#pragma once

#include <string>

namespace UserNames {

inline constexpr int shortest = 3, longest = 14;

/// Removes everything but underscores and letters and digits of any alphabet.
std::string Filter(const std::string& name);
/// The user names of made-up opponents: "Bot_" and a number. Players can't take such names.
inline constexpr const char* botName = "Bot_{0:00}";
bool IsBotUserName(const std::string& name);
/// Returns the displayed name of a made-up opponent; other names are returned unchanged.
std::string NameOfBot(const std::string& userName);
/// Whether the name contains an offensive word.
bool IsRude(const std::string& name);
/// Whether the name has letters of several alphabets that look alike, such as Latin and Cyrillic ones, or Latin letters
/// in unusual forms. Such a name may look like another player's.
bool MixesAlphabets(const std::string& name);
/// Returns the same text for all names that look alike.
std::string WithoutLookalikes(const std::string& name);
bool IsValid(const std::string& name);

/// Returns what other players may read of a chat line: letters and digits of every alphabet, and the usual signs.
std::string FilterLine(const std::string& line);
/// Whether the text contains a web address. Players must not lead strangers to such addresses.
bool HasWebAddress(const std::string& text);
/// Returns whether one of the text's words is offensive. Words are checked separately, so that "push it" is accepted.
bool HasRudeWord(const std::string& text);
/// Replaces offensive words and web addresses by asterisks.
std::string CensorLine(const std::string& line);
}
