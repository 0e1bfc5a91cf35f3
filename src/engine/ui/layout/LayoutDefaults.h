// Adds widgets that a class lists and its layout file leaves out: they are laid out one below the other, in declaration
// order, so that a screen works before it is designed.
#pragma once

#include "engine/ui/layout/LayoutNode.h"

namespace LayoutDefaults {

/// Adds a widget for each member of the screen's class that has none in the layout file. Members that the file names in
/// absent="..." stay without one.
void Complete(LayoutNode& root, LayoutProblems& problems);

}
