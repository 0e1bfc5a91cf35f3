// Adds widgets that a class lists and its layout file leaves out: they are laid out one below the other, in declaration
// order, so that a screen works before it is designed.
#pragma once

#include "engine/ui/layout/LayoutNode.h"

namespace LayoutDefaults {

/// Adds the missing widgets, except for members that are named in absent="...".
void Complete(LayoutNode& root, LayoutProblems& problems);

}
