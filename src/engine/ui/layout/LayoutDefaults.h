// Widgets that a class lists and its file leaves out: they are laid out one below the other, in declaration order, so
// that a screen works before anybody designs it.
#pragma once

#include "engine/ui/layout/LayoutNode.h"

namespace LayoutDefaults {

/// Elements that the class doesn't need stand in absent="...".
void Complete(LayoutNode& root, LayoutProblems& problems);

}
