// Stored values turned into what a caller wants, whatever they were stored as. Absent when that makes no sense.
#pragma once

#include "engine/data/Json.h"

#include <optional>

namespace Convert {

/// Fractions go to the nearest integer, halves to the even one; true is 1 and null is 0.
std::optional<int> ToInt(const Json& value);
std::optional<double> ToDouble(const Json& value);
std::optional<bool> ToBool(const Json& value);
/// Booleans are "True" and "False".
std::string ToText(const Json& value);

}
