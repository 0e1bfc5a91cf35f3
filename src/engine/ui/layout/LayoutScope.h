// Which element a class means by a name: the names that a class lists belong to it as far as no other class below it
// lists them too.
#pragma once

#include "engine/base/Fields.h"
#include "engine/ui/layout/LayoutNode.h"

namespace LayoutScope {

/// The members of a registered component class; null when nobody registered it.
const FieldTable* MembersOf(const std::string& className);
/// Names in the element's class attribute.
std::vector<std::string> ClassesOf(const LayoutNode& node);

/// All elements of that name which belong to the classes of the element, in the order of the file. The element itself
/// only where there is no other: whoever uses a layout may call it like something in it.
std::vector<const LayoutNode*> FindAll(const LayoutNode& node, std::string_view name);
/// The element, that one or one below it, whose model has a part of that name; null when there is none.
const LayoutNode* FindByModel(const LayoutNode& node, std::string_view name);

}
