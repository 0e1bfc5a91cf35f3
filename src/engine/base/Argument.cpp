/*
 * Converts a stored argument to the type that a method's parameter needs. Each overload here
 * checks the kind first; on a mismatch it returns false and leaves `out` untouched.
 */
#include "engine/base/Argument.h"

#include <utility>

template <class Value> static bool Give(bool isOfKind, const Value& value, Value& out)
{
    if (isOfKind) out = value;
    return isOfKind;
}

// Whole and real numbers turn into each other by a cast, so a real 2.9 becomes the int 2. A Truth
// fails here, although it is kept in `m_whole` too.
template <class Number> bool Argument::ToNumber(Number& out) const
{
    if (m_kind == Kind::Whole) return Give(true, static_cast<Number>(m_whole), out);
    return Give(m_kind == Kind::Real, static_cast<Number>(m_real), out);
}

Argument::Argument(std::string value) : m_kind(Kind::Text), m_text(std::move(value)) {}

bool Argument::To(bool& out) const { return Give(m_kind == Kind::Truth, m_whole != 0, out); }
bool Argument::To(int& out) const { return ToNumber(out); }
bool Argument::To(int64_t& out) const { return ToNumber(out); }
bool Argument::To(float& out) const { return ToNumber(out); }
bool Argument::To(double& out) const { return ToNumber(out); }
bool Argument::To(std::string& out) const { return Give(m_kind == Kind::Text, m_text, out); }
bool Argument::To(Vec3& out) const { return Give(m_kind == Kind::Vector, m_vector, out); }
bool Argument::To(Vec2& out) const { return Give(m_kind == Kind::Vector, Vec2(m_vector), out); }
