// A value somewhere in the running scene, named by a path: "Label/text" is the text of an object's label. It can be
// read, written and watched; or it is a literal. On a component the path's first name is only a reminder of its class.
// In a cell of a group, a property without an object belongs to the item that the cell shows. In a packaged table the
// path is the title of a column.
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
                      OBJECT, // what the path leads to
                      BOOL,   // this and all others: the literal
                      INT, FLOAT, STRING, COLOR, VECTOR3)

    std::string attributePath;
    std::string primitiveValue;
    FieldType type = FieldType::OBJECT;
    int cIndex = 0; // the row, in a packaged table

    ReferenceProperty() = default;
    explicit ReferenceProperty(FieldType literal) : type(literal) {}

    void Describe(Fields& f);
    bool isValid() const;
    bool isValidPath() const;
    /// What was seen last; it is read again by hasUpdated.
    ReferenceValue GetValue();
    void SetValue(const ReferenceValue& value);
    /// Whether there is another value than the last one. What is absent now hasn't changed.
    bool hasUpdated();
    void Reset(bool full);

    /// Nothing for literals.
    MemberPlace FindMember() const;

    /// Tells each reference of the component whose it is.
    static void Adopt(Component& owner);

private:
    /// What it was set to when it was last used.
    struct Configuration
    {
        std::string attributePath;
        Ref<Tracked> object;
        std::string objectPath;
    };

    struct TableRow
    {
        std::shared_ptr<ModelContainer> table; // null where the property leads to none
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
