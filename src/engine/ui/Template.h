// A layout file, content/ui/<path>.xml, ready to be used any number of times. Loaded once and kept.
//
//     SceneObject* row = Templates::Make("03_UI_Assets/Prefabs/Popup/PanelPopupLeaderboardObject", gridPlayers);
#pragma once

#include "engine/scene/SceneObject.h"

#include <string>
#include <string_view>
#include <vector>

enum class CopyName : int
{
    Marked, // "(Clone)" behind the template's name
    Kept
};

namespace Templates {

/// A copy below the parent, which may not be absent; it wakes up when it is whole. Null, and logged, when there is no
/// such file.
SceneObject* Make(std::string_view path, SceneObject& parent, CopyName name = CopyName::Marked);
/// The component of that class on the copy; null when it has none.
template <class T> T* Make(std::string_view path, SceneObject& parent, CopyName name = CopyName::Marked)
{
    SceneObject* made = Make(path, parent, name);
    return made ? made->Get<T>() : nullptr;
}
bool Exists(std::string_view path);

/// What is wrong in a template's file, and in those that it uses.
std::vector<std::string> ProblemsOf(std::string_view path);

/// Forgets every template; those in use are not touched.
void Clear();

}
