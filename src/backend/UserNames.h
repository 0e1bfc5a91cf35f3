// What a player may call himself, and say to others.
#pragma once

#include <string>

namespace UserNames {

inline constexpr int shortest = 3, longest = 14;

/// Letters and digits of every alphabet, and underscores. Everything else is taken out.
std::string Filter(const std::string& name);
/// Of opponents whom the game makes up, by their number. Such names are reserved for them.
inline constexpr const char* botName = "Bot_{0:00}";
bool IsBotUserName(const std::string& name);
/// What such an opponent is called; anybody else goes by his own name.
std::string NameOfBot(const std::string& userName);
/// The name has a word in it that others shouldn't have to read.
bool IsRude(const std::string& name);
bool IsValid(const std::string& name);

/// What players say to each other: letters and digits of every alphabet, and the usual signs.
std::string FilterLine(const std::string& line);
/// Strangers' addresses lead anywhere.
bool HasWebAddress(const std::string& text);
/// Each word by itself: "push it" is no bad one.
bool HasRudeWord(const std::string& text);
/// Words that others shouldn't have to read, and addresses of the web, become stars.
std::string TameLine(const std::string& line);

}
