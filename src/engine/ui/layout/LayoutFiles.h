// Reads layout files. The result has only plain elements: archetypes (ready-made elements, see content/ui/README.md)
// and templates are replaced by their content.
#pragma once

#include "engine/ui/layout/LayoutNode.h"

#include <optional>

namespace LayoutFiles {

/// Reads a layout by its template path, "03_UI_Assets/Prefabs/Popup/PanelPopupOk"; absent if there is no such file, or
/// it isn't XML.
std::optional<LayoutNode> Read(std::string_view path, LayoutProblems& problems);
/// If the element refers to an archetype or a template, puts the content of that file in place of the reference.
void Expand(LayoutNode& node, LayoutProblems& problems);
/// Drops all files from memory.
void Clear();
/// Sets whether only the game's own files are read, also where packs of content have others. Returns false if that
/// changes nothing.
bool UseOwnOnly(bool isSet);

}
