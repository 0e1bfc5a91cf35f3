#include "services/utilities/Convert.h"

#include "engine/data/Text.h"

#include <cmath>
#include <limits>

std::optional<double> Convert::ToDouble(const Json& value)
{
    if (value.IsNull()) return 0.0;
    if (value.IsBool()) return value.Bool() ? 1.0 : 0.0;
    if (value.IsNumber()) return value.Double();
    return Text::ToDouble(value.Text());
}

std::optional<int> Convert::ToInt(const Json& value)
{
    if (value.IsText()) return Text::ToInt(value.Text());
    std::optional<double> number = ToDouble(value);
    double rounded = number ? std::nearbyint(*number) : 0.0;
    using Limits = std::numeric_limits<int>;
    if (!number || !(rounded >= Limits::min() && rounded <= Limits::max())) return std::nullopt;
    return static_cast<int>(rounded);
}

std::optional<bool> Convert::ToBool(const Json& value)
{
    if (value.IsText()) return Text::ToBool(value.Text());
    std::optional<double> number = ToDouble(value);
    return number ? std::optional(*number != 0.0) : std::nullopt;
}

std::string Convert::ToText(const Json& value)
{
    if (value.IsText()) return value.Text();
    if (value.IsNull()) return {};
    if (value.IsBool()) return value.Bool() ? "True" : "False";
    if (value.IsInt()) return std::to_string(value.Int64());
    return value.IsDouble() ? Text::Format("{0}", value.Double()) : value.Write();
}
