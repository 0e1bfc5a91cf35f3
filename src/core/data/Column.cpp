/*
 * Hands a column's members to the description that records are read through.
 */
#include "core/data/Column.h"

#include "engine/base/Fields.h"

void Column::Describe(Fields& f) { MEMBERS(f, title, typeString, primary, additionType); }
