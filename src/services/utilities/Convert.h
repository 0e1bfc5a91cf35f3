// Converts stored values to the type that the caller wants, whatever type they were stored as. Absent if that isn't
// possible.
#pragma once

#include "engine/data/Json.h"

#include <optional>

namespace Convert {

/// Returns the value as a whole number. Fractions are rounded to the nearest one, halves to the even one; true is 1 and
/// null is 0.
std::optional<int> ToInt(const Json& value);
std::optional<double> ToDouble(const Json& value);
std::optional<bool> ToBool(const Json& value);
/// Returns the value as text; booleans become "True" and "False".
std::string ToText(const Json& value);

}
