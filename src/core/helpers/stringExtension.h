// Short conversions of texts, as the cells of tables and references hold them. What can't be read is nothing: false, 0,
// a vector of zeros, no colour at all.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Math.h"
#include "engine/data/Text.h"

#include <functional>

namespace stringExtension {

inline bool isNullOrEmpty(std::string_view text) { return text.empty(); }
inline bool isNotEmpty(std::string_view text) { return !text.empty(); }
/// Empty parts count; an empty text has none.
std::vector<std::string> GetComponents(std::string_view source, char splitBy);

bool ToBool(std::string_view source);
int ToInt(std::string_view source);
int64_t ToInt64(std::string_view source);
/// Commas before the decimal point are left out.
float ToFloat(std::string_view source);
/// "#FC0", "#FFCC00", "#FFCC0080" or the name of a basic colour. Without the sign in front it may stand as well.
Color ToColor(std::string_view source);
std::string ToHex(Color color); // with alpha: "#FFCC00FF"
/// "1 2 3"; a part that is missing is 0.
Vec3 ToVector(std::string_view source);
std::string GetString(Vec3 v);

/// "01:02:05", with the days before it where there are any.
std::string ToTime(double secs);
std::string ToTime(double secs, const std::function<std::string(TimeSpan)>& callback);
/// Since a date, which is local unless it names its zone. 0 for what is no date.
int SecondsPased(std::string_view time);

}
