// Short conversions of texts, in the forms of table cells and references. Invalid texts give false, 0, a vector of
// zeros, or a transparent colour.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Math.h"
#include "engine/data/Text.h"

#include <functional>

namespace stringExtension {

inline bool isNullOrEmpty(std::string_view text) { return text.empty(); } // At rest: code that prefers this to empty()
inline bool isNotEmpty(std::string_view text) { return !text.empty(); }   // At rest: code that prefers this to !empty()
/// Splits the text at this character, with empty parts. An empty text has no parts.
// At rest: a table cell with several values
std::vector<std::string> GetComponents(std::string_view source, char splitBy);

bool ToBool(std::string_view source);
int ToInt(std::string_view source);
int64_t ToInt64(std::string_view source);
/// Reads a number. Commas before the decimal point are ignored.
float ToFloat(std::string_view source);
/// Reads a colour such as "#FC0", "#FFCC00" or "#FFCC0080", with or without the "#", or the name of a basic one.
Color ToColor(std::string_view source);
std::string ToHex(Color color); // returns the colour with its alpha, such as "#FFCC00FF"
/// Reads a vector such as "1 2 3"; missing parts are 0.
Vec3 ToVector(std::string_view source);
std::string GetString(Vec3 v);

/// Returns a time as "01:02:05", with days in front if there are any.
std::string ToTime(double secs);
std::string ToTime(double secs, const std::function<std::string(TimeSpan)>& callback);
/// Returns the seconds since a date, which is local unless it names its zone. 0 if it isn't a date.
int SecondsPased(std::string_view time); // At rest: a countdown from a date in a table

}
