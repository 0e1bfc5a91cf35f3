// Reports to the game's makers what happens in the game, with one line at the place where it happens:
//
//     Reports::Record("OnStashCleared", {{"removed", count}});
//
// A row in src/game/reports determines what is sent; the code that reports doesn't need to know.
#pragma once

#include "engine/base/Enum.h"

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <variant>

namespace Reports {

/// A value in a report: a number, a text, an enumerator, or an object that a writer function converts to text. It is
/// only converted if somebody listens, and before Tell returns. A pointer may be null: its field is then empty.
class Value
{
public:
    Value(bool value) : m_value(value) {}
    template <class T>
        requires std::is_integral_v<T>
    Value(T value) : m_value(static_cast<int64_t>(value))
    {}
    Value(float value) : m_value(value) {}
    Value(double value) : m_value(value) {}
    Value(const char* value) : m_value(std::string_view(value)) {}
    Value(std::string_view value) : m_value(value) {}
    Value(const std::string& value) : m_value(std::string_view(value)) {}
    template <class T>
        requires std::is_enum_v<T>
    Value(T value) : m_value(Enumerator{&NamesOf(value), static_cast<int>(value)})
    {}
    template <class T>
        requires std::is_class_v<T>
    Value(const T& value) : m_value(Thing{&typeid(T), &value})
    {}
    template <class T>
        requires std::is_class_v<T>
    Value(const T* value) : m_value(Thing{&typeid(T), value})
    {}

    /// Returns the text for reports; enumerators are written by their names. Semicolons are replaced by blanks, since
    /// they separate the fields.
    std::string Text() const;
    /// Returns the value as a number, also for enumerators; 0 if it has none.
    int64_t Number() const;
    bool IsTrue() const;
    /// Returns the object that was passed to the report as this value; null if the value has another type.
    template <class T> const T* As() const
    {
        const Thing* thing = std::get_if<Thing>(&m_value);
        return thing && *thing->type == typeid(T) ? static_cast<const T*>(thing->place) : nullptr;
    }

private:
    struct Enumerator
    {
        const EnumTable* names;
        int value;
    };
    struct Thing
    {
        const std::type_info* type;
        const void* place;
    };
    std::variant<bool, int64_t, float, double, std::string_view, Enumerator, Thing> m_value;
};

/// Replaces the semicolons in a text that a player or a server has written, since they separate the fields of a report.
std::string WithoutSemicolons(std::string_view text);

struct Named
{
    std::string_view name;
    Value value;
};
using Told = std::initializer_list<Named>;

/// Tells that something has happened, with some values. Callers needn't check whether anybody receives reports. Main
/// thread only.
void Record(std::string_view operation, Told told = {});
}
