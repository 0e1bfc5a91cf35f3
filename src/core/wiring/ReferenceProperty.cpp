/*
 * Reads, writes and watches a value that is found by a path at run time, or reads a literal held
 * as text. A path starts at a named scene object, at a packaged table, or else at the item that
 * the surrounding group shows in the component's cell, which needs the owner that SetOwnerOfAll
 * stores. The last value stays in m_object: hasUpdated renews it and compares, while GetValue
 * reads only if it is null.
 */
#include "core/wiring/ReferenceProperty.h"

#include "core/data/ModelContainer.h"
#include "core/helpers/stringExtension.h"
#include "core/wiring/GroupConstructor.h"
#include "engine/base/Fields.h"
#include "engine/data/JsonRecords.h"

void ReferenceProperty::Describe(Fields& f)
{
    ReferenceObject::Describe(f);
    MEMBERS(f, attributePath, primitiveValue, type, cIndex);
    SKIPPED(f, container, m_object, m_configuration);
}

// --- Whose it is

template <class Function> static void ForEachProperty(const ::FieldType& type, void* value, const Function& function)
{
    if (type.kind == FieldKind::Record) {
        // The search goes on inside a reference, since a ReferenceIterator holds another one in
        // objectIndex. The cast relies on ReferenceProperty lying at the iterator's start. A
        // further class derived from it must be named here to get an owner.
        if (&type == &FieldTypeOf<ReferenceProperty>() || &type == &FieldTypeOf<ReferenceIterator>())
            function(*static_cast<ReferenceProperty*>(value));
        for (const Field& field : type.record().All())
            if (!field.isSkipped) ForEachProperty(*field.type, field.In(value), function);
    } else if (type.kind == FieldKind::List) {
        for (size_t i = 0, count = type.count(value); i < count; ++i)
            ForEachProperty(type.element(), type.at(value, i), function);
    }
}

void ReferenceProperty::SetOwnerOfAll(Component& owner)
{
    for (const Field& field : FieldsOf(owner).All())
        if (!field.isSkipped)
            ForEachProperty(*field.type, field.In(static_cast<Described*>(&owner)), [&](ReferenceProperty& property) {
                property.container = owner;
                // `owner` was copied from another component: forgets the object that was found for the original
                property.ReferenceObject::Reset();
                property.m_object = {};
                // Without old settings, the next poll just notes the present ones instead of
                // comparing them with the original's.
                property.m_configuration.reset();
            });
}

/// Returns the group in whose cell the component lies. If the component is a group itself, that is the next group
/// around it.
GroupConstructor* ReferenceProperty::GroupAround() const
{
    if (!container) return nullptr;
    SceneObject& object = container->Object();
    bool isGroup = dynamic_cast<GroupConstructor*>(container.Get());
    SceneObject* from = isGroup ? object.Parent() : &object;
    return from ? from->GetInParents<GroupConstructor>() : nullptr;
}

// --- Where the path leads

static MemberPlace FindFrom(Tracked* start, std::string_view path)
{
    size_t slash = path.find('/');
    if (slash == std::string_view::npos) return {};
    return MemberPlace::Of(FindComponent(start, path.substr(0, slash))).FindByPath(path.substr(slash + 1));
}

MemberPlace ReferenceProperty::FindMember() const
{
    if (type != FieldType::OBJECT || attributePath.empty()) return {};
    if (Tracked* object = GetEngineObject()) return FindFrom(object, attributePath);
    GroupConstructor* group = GroupAround();
    if (!group) return {};
    // A group's own collection may in turn lie in an item of the next group outward, since
    // GroupAround skips a group that owns the reference. Lists within lists are found this way.
    MemberPlace item = group->collection.Item(group->CellPositionOf(*container));
    // For an item that is itself a scene object or component, the path must begin with a
    // component's name; for any other item it starts at the item's own members.
    if (auto* object = dynamic_cast<Tracked*>(item.Object())) return FindFrom(object, attributePath);
    return item.FindByPath(attributePath);
}

ReferenceProperty::TableRow ReferenceProperty::FindTableRow() const
{
    if (type != FieldType::OBJECT || GetEngineObject()) return {};
    if (GetTable()) return {GetTable(), cIndex};
    GroupConstructor* group = GroupAround();
    // In a group that shows a table, the cell's position is the row, and cIndex plays no part.
    return group ? TableRow{group->collection.GetTable(), group->CellPositionOf(*container)} : TableRow();
}

bool ReferenceProperty::isValidPath() const
{
    if (FindTableRow().table) return true;
    bool isComponent = dynamic_cast<SceneObject*>(GetEngineObject()) && !attributePath.empty() &&
                       attributePath.find('/') == std::string::npos;
    return isComponent || FindMember();
}

bool ReferenceProperty::isValid() const
{
    return (ReferenceObject::isValid() && isValidPath()) || (type != FieldType::OBJECT && !primitiveValue.empty());
}

// --- Its value

ReferenceValue ReferenceProperty::ReadLiteral() const
{
    switch (type) {
    case FieldType::BOOL:
        return Json(stringExtension::ToBool(primitiveValue));
    case FieldType::INT:
        return Json(stringExtension::ToInt(primitiveValue));
    case FieldType::FLOAT:
        return Json(stringExtension::ToFloat(primitiveValue));
    case FieldType::COLOR:
        return ToJson(stringExtension::ToColor(primitiveValue));
    case FieldType::VECTOR3:
        return ToJson(stringExtension::ToVector(primitiveValue));
    default:
        return Json(primitiveValue);
    }
}

ReferenceValue ReferenceProperty::ReadCurrent() const
{
    if (type != FieldType::OBJECT) return ReadLiteral();
    // The table comes first because its rows have no place in memory that FindMember could return.
    if (TableRow place = FindTableRow(); place.table) return place.table->GetObject(place.row, attributePath);
    auto* object = dynamic_cast<SceneObject*>(GetEngineObject());
    // A path without a slash, such as "Label", stands for the component itself.
    if (object && attributePath.find('/') == std::string::npos) return FindComponent(object, attributePath);
    return ReferenceValue(FindMember());
}

ReferenceValue ReferenceProperty::GetValue()
{
    if (m_object.IsNull()) m_object = ReadCurrent();
    return m_object;
}

// The member is read back after writing because WriteTo may convert: the number 5 becomes the text
// "5" in a text member, and comparing that with 5 later would look like a change.
void ReferenceProperty::SetValue(const ReferenceValue& value)
{
    if (TableRow place = FindTableRow(); place.table) place.table->SetObject(value, place.row, attributePath);
    MemberPlace member = FindMember();
    // hasUpdated compares with this, so the written value doesn't count as a change
    if (member && value.WriteTo(member)) m_object = ReferenceValue(member);
}

bool ReferenceProperty::hasUpdated()
{
    // This must come first: new settings empty m_object, so the value at the new place counts as a
    // change even if it equals the old one.
    PollConfiguration();
    ReferenceValue current = ReadCurrent();
    if (current.IsNull() || current == m_object) return false;
    m_object = std::move(current);
    return true;
}

void ReferenceProperty::Reset(bool full)
{
    if (full) {
        ReferenceObject::Reset();
        attributePath.clear();
    }
    m_object = {};
}

/// Checks whether this property's settings have changed since its last use. If they name another object, the old path
/// no longer applies.
void ReferenceProperty::PollConfiguration()
{
    if (m_configuration) {
        bool hasNewPath = attributePath != m_configuration->attributePath;
        bool hasNewObject = m_Object && !(m_Object == m_configuration->object);
        if (hasNewObject || m_ObjectPath != m_configuration->objectPath) {
            // Reset(true) empties the path, so a path that changed together with the object is
            // saved first. An unchanged one belonged to the old object and is dropped.
            std::string path = hasNewPath ? attributePath : "";
            Reset(true);
            attributePath = path;
        } else if (hasNewPath) {
            Reset(false);
        }
    }
    if (!m_configuration) m_configuration.emplace();
    // the members are copied one by one, since this reuses the texts' memory
    m_configuration->attributePath = attributePath;
    m_configuration->object = m_Object;
    m_configuration->objectPath = m_ObjectPath;
}
