#include "core/data/Column.h"

#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"

const EnumTable& NamesOf(AdditionType)
{
    static const EnumTable names{{"manual", 0}, {"attribute", 1}, {"column", 2}};
    return names;
}

void Column::Describe(Fields& f) { MEMBERS(f, title, typeString, primary, additionType); }
