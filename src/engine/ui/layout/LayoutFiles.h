// Reads layout files. What comes out knows only plain elements: archetypes, nested and varied templates are worked in.
#pragma once

#include "engine/ui/layout/LayoutNode.h"

#include <optional>

namespace LayoutFiles {

/// Reads a layout by its template path, "03_UI_Assets/Prefabs/Popup/PanelPopupOk"; absent if there is no such file, or
/// it isn't XML.
std::optional<LayoutNode> Read(std::string_view path, LayoutProblems& problems);
/// Works in what a single element refers to.
void Expand(LayoutNode& node, LayoutProblems& problems);
/// Drops all files from memory.
void Clear();

}
