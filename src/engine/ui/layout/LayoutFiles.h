// Reads layout files. What comes out knows only plain elements: archetypes, nested and varied templates are worked in.
#pragma once

#include "engine/ui/layout/LayoutNode.h"

#include <optional>

namespace LayoutFiles {

/// By template path, "03_UI_Assets/Prefabs/Popup/PanelPopupOk"; absent when there is no such file, or it is no XML.
std::optional<LayoutNode> Read(std::string_view path, LayoutProblems& problems);
/// Works in what a single element refers to.
void Expand(LayoutNode& node, LayoutProblems& problems);
/// Forgets the files that were read.
void Clear();

}
