// A value in the running scene that a layout names by a path: "Label/text" is the text of an object's label. It can be
// read, written and watched. A literal may stand in its place. If the layout names the component itself, the path's
// first part ("Label") isn't needed to find it. If it names no object, the value is a property of the item that a
// list's cell shows. For a packaged table, the path is the title of a column.
#pragma once

#include "core/wiring/MemberPlace.h"
#include "core/wiring/ReferenceObject.h"
#include "core/wiring/ReferenceValue.h"
#include "engine/base/NamedEnum.h"

#include <optional>

class GroupConstructor;

class ReferenceProperty : public ReferenceObject
{
public:
    NAMED_MEMBER_ENUM(FieldType,
                      OBJECT, // the value of a member, which is found at the path
                      BOOL,   // BOOL and all types after it: a fixed value of that type
                      INT, FLOAT, STRING, COLOR, VECTOR3)

    std::string attributePath;
    std::string primitiveValue;
    FieldType type = FieldType::OBJECT;
    int cIndex = 0; // index of the row, if the property belongs to a packaged table

    ReferenceProperty() = default;
    explicit ReferenceProperty(FieldType literal) : type(literal) {}

    void Describe(Fields& f);
    bool isValid() const;
    bool isValidPath() const;
    /// Returns the value that hasUpdated has read last.
    ReferenceValue GetValue();
    void SetValue(const ReferenceValue& value);
    /// Reads the value again, and returns whether it differs from the last one. A missing value doesn't count as a
    /// change.
    bool hasUpdated();
    void Reset(bool full);

    /// Returns the place of the member at the path; an empty place for literals.
    MemberPlace FindMember() const;

    /// Tells all references that are members of a component to which component they belong.
    static void SetOwnerOfAll(Component& owner);

private:
    /// The property's settings when it was last used. Comparing with them shows whether they have changed.
    struct Configuration
    {
        std::string attributePath;
        Ref<Tracked> object;
        std::string objectPath;
    };

    struct TableRow
    {
        std::shared_ptr<ModelContainer> table; // null if the property doesn't lead to a table
        int row = 0;
    };
    TableRow FindTableRow() const;
    ReferenceValue ReadLiteral() const;
    ReferenceValue ReadCurrent() const;
    GroupConstructor* GroupAround() const;
    void PollConfiguration();

    Ref<Component> container;
    ReferenceValue m_object;
    std::optional<Configuration> m_configuration;
};
