// A column of a table: its title is the name of the member that it fills, its type tells how its cells are read.
#pragma once

#include "engine/base/NamedEnum.h"

#include <string>

class Fields;

NAMED_ENUM(AdditionType, manual, attribute, column)

struct Column
{
    std::string title;
    std::string typeString; // type of the column's values: "System.Int32", or "Enum:" and the name of an enumeration
    bool primary = false;   // true if the column's cells name the rows when other tables refer to them
    AdditionType additionType = AdditionType::manual; // tells how the column was added to the table

    void Describe(Fields& f);
};
