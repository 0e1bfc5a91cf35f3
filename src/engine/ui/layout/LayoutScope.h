// Finds the elements to which the members of a component class refer by their names. The search looks at everything
// below the element of that class, but not below an element whose own class has a member of the same name.
#pragma once

#include "engine/base/Fields.h"
#include "engine/ui/layout/LayoutNode.h"

namespace LayoutScope {

/// The members of a registered component class; null if it isn't registered.
const FieldTable* MembersOf(const std::string& className);
/// Names in the element's class attribute.
std::vector<std::string> ClassesOf(const LayoutNode& node);

/// Returns all elements with this name that belong to the element's classes, in the order of the file. The element
/// itself is only returned if there is no other: a layout may have the same name as an element in it.
std::vector<const LayoutNode*> FindAll(const LayoutNode& node, std::string_view name);
/// Returns the first element whose 3D model has a part with this name: the given one, or one below it. Null if there is
/// none.
const LayoutNode* FindByModel(const LayoutNode& node, std::string_view name);

}
