#include "engine/base/Argument.h"

template <class Out, class Value> static bool ToNumber(const Value& value, Out& out)
{
    if (auto* whole = std::get_if<int64_t>(&value))
        out = static_cast<Out>(*whole);
    else if (auto* real = std::get_if<double>(&value))
        out = static_cast<Out>(*real);
    else
        return false;
    return true;
}

bool Argument::To(bool& out) const
{
    const bool* value = std::get_if<bool>(&m_value);
    if (value) out = *value;
    return value;
}
bool Argument::To(int& out) const { return ToNumber(m_value, out); }
bool Argument::To(int64_t& out) const { return ToNumber(m_value, out); }
bool Argument::To(float& out) const { return ToNumber(m_value, out); }
bool Argument::To(double& out) const { return ToNumber(m_value, out); }
bool Argument::To(std::string& out) const
{
    const std::string* value = std::get_if<std::string>(&m_value);
    if (value) out = *value;
    return value;
}
bool Argument::To(Vec2& out) const
{
    Vec3 value;
    if (!To(value)) return false;
    out = Vec2(value);
    return true;
}
bool Argument::To(Vec3& out) const
{
    const Vec3* value = std::get_if<Vec3>(&m_value);
    if (value) out = *value;
    return value;
}
