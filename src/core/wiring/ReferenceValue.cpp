/*
 * Holds a copy of a value as one of three things: JSON data, an object or a shared asset; with
 * none of them it is null. The constructor fills the one that fits the member's kind, and WriteTo
 * does the reverse, converting data where the target's kind differs.
 */
#include "core/wiring/ReferenceValue.h"

#include "core/wiring/MemberPlace.h"
#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"
#include "engine/data/JsonRecords.h"
#include "engine/scene/SceneObject.h"
#include "services/utilities/Convert.h"

ReferenceValue::ReferenceValue(const MemberPlace& place)
{
    if (!place || !place.type) return;
    if (place.type->kind == FieldKind::Ref) {
        m_object = *static_cast<const AnyRef*>(place.value);
    } else if (place.type->kind == FieldKind::Shared) {
        m_asset = place.type->share(place.value);
        m_assetType = place.type->typeName;
    } else {
        const FieldType& type = *place.type;
        // An enumerator is kept both as number and as name: Text gives the name, while comparing
        // and writing to members other than texts use the number.
        if (type.names) m_enumerator = type.names().Text(static_cast<int>(IntOf(type, place.value)));
        m_data = ToJson(type, place.value, type.names ? EnumStyle::Numbers : EnumStyle::Names);
    }
}

std::string ReferenceValue::Text() const
{
    if (!m_enumerator.empty()) return m_enumerator;
    if (!m_data.IsNull()) return Convert::ToText(m_data);
    if (auto* object = dynamic_cast<SceneObject*>(m_object.Target())) return object->Name();
    if (auto* component = dynamic_cast<Component*>(m_object.Target())) return component->Name();
    return {};
}

Argument ReferenceValue::AsArgument() const
{
    if (m_object) return m_object.Target();
    if (m_data.IsBool()) return m_data.Bool();
    if (m_data.IsInt()) return m_data.Int64();
    if (m_data.IsDouble()) return m_data.Double();
    Vec3 vector{0.0f};
    // Data with an "x" is tried as a vector; if that fails, it is passed as text like other data.
    if (m_data.IsObject() && m_data.Has("x") && FromJson(m_data, FieldTypeOf<Vec3>(), &vector)) return vector;
    return m_data.IsNull() ? Argument() : Argument(Text());
}

/// Converts numbers and truth values to the given kind; null if that isn't possible.
static Json Converted(const Json& data, FieldKind kind)
{
    auto json = [](const auto& value) { return value ? Json(*value) : Json(); };
    if (kind == FieldKind::Bool) return json(Convert::ToBool(data));
    if (kind == FieldKind::Float) return json(Convert::ToDouble(data));
    // Other data, such as a text, goes on unchanged, and ReplaceFromJson decides whether it fits.
    if (kind == FieldKind::Int && (data.IsBool() || data.IsDouble())) return json(Convert::ToInt(data));
    return data;
}

bool ReferenceValue::WriteTo(const MemberPlace& place) const
{
    if (!place || !place.type) return false;
    const FieldType& type = *place.type;
    if (type.kind == FieldKind::Text) {
        *static_cast<std::string*>(place.value) = Text();
    } else if (!m_data.IsNull()) {
        // Data can't stand in for an object, so the null made here leads to false.
        Json data = type.kind == FieldKind::Ref ? Json() : Converted(m_data, type.kind);
        if (data.IsNull() || !ReplaceFromJson(data, type, place.value)) return false;
    } else if (type.kind == FieldKind::Ref) {
        // A null value passes this check and empties the reference.
        if (m_object && !type.accepts(m_object.Target())) return false;
        *static_cast<AnyRef*>(place.value) = m_object;
    } else if (type.kind == FieldKind::Shared) {
        // The asset is held as a void pointer, so the type names must agree before it is handed
        // over as that type.
        if (m_asset && std::string_view(m_assetType) != type.typeName) return false;
        type.take(place.value, m_asset);
    } else {
        return false;
    }
    place.MarkChanged();
    return true;
}

bool ReferenceValue::operator==(const ReferenceValue& other) const
{
    // The enumerator's name isn't compared, since its number is already in m_data.
    return m_data == other.m_data && m_object.Target() == other.m_object.Target() && m_asset == other.m_asset;
}
