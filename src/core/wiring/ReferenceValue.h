// The value that a reference reads: data of any kind, or the object or asset that a member holds. It is a copy that can
// be kept, compared and written elsewhere.
#pragma once

#include "engine/base/Argument.h"
#include "engine/data/Json.h"

#include <memory>
#include <string>

struct MemberPlace;

class ReferenceValue
{
public:
    ReferenceValue() = default; // creates a value that is null
    ReferenceValue(Json data) : m_data(std::move(data)) {}
    template <class T>
        requires(std::is_arithmetic_v<T> || std::is_convertible_v<T, std::string_view>)
    ReferenceValue(const T& numberOrText) : m_data(numberOrText)
    {}
    ReferenceValue(const Tracked* object) : m_object(object) {}
    explicit ReferenceValue(const MemberPlace& place);

    /// Returns the data; null if the value is an object or an asset.
    const Json& Data() const { return m_data; }
    bool IsNull() const { return m_data.IsNull() && !m_object && !m_asset; }
    /// Returns the value as readable text; for enumerators and objects, their name.
    std::string Text() const;
    Argument AsArgument() const;
    /// Writes the value to a member, and converts between numbers and texts where needed. Returns false if it doesn't
    /// fit.
    [[nodiscard]] bool WriteTo(const MemberPlace& place) const;
    bool operator==(const ReferenceValue& other) const;

private:
    Json m_data;
    std::string m_enumerator; // name of the enumerator, if `m_data` is its number
    AnyRef m_object;
    std::shared_ptr<void> m_asset;
    const char* m_assetType = "";
};
