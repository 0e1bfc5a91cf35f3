// Finds the elements that a class means by a name: those below it, except where another class in between lists the same
// name.
#pragma once

#include "engine/base/Fields.h"
#include "engine/ui/layout/LayoutNode.h"

namespace LayoutScope {

/// The members of a registered component class; null if it isn't registered.
const FieldTable* MembersOf(const std::string& className);
/// Names in the element's class attribute.
std::vector<std::string> ClassesOf(const LayoutNode& node);

/// All elements of that name that belong to the element's classes, in the order of the file. The element itself only
/// counts if there is no other: a layout may have the same name as an element in it.
std::vector<const LayoutNode*> FindAll(const LayoutNode& node, std::string_view name);
/// The element, this one or one below it, whose model has a part of that name; null if there is none.
const LayoutNode* FindByModel(const LayoutNode& node, std::string_view name);

}
