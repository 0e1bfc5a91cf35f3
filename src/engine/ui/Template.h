// A layout file, content/ui/<path>.xml, ready to be used any number of times. Loaded once and kept.
//
//     auto row = Templates::Make("03_UI_Assets/Prefabs/Popup/PanelPopupLeaderboardObject", gridPlayers);
#pragma once

#include "engine/scene/SceneObject.h"

#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

enum class CopyName : int
{
    Marked, // "(Clone)" behind the template's name
    Kept
};

namespace Templates {

void ReportMissing(std::string_view path, const std::type_info& component);

/// A copy below the parent; it wakes up when it is whole. Absent, and logged, when there is no such file.
Ref<SceneObject> Make(std::string_view path, SceneObject& parent, CopyName name = CopyName::Marked);
/// The component of that class on the copy. Absent, and logged, when it has none.
template <class T> Ref<T> Make(std::string_view path, SceneObject& parent, CopyName name = CopyName::Marked)
{
    Ref<SceneObject> made = Make(path, parent, name);
    T* found = made ? made->Get<T>() : nullptr;
    if (made && !found) ReportMissing(path, typeid(T));
    return found;
}
bool Exists(std::string_view path);

/// What is wrong in a template's file, and in those that it uses.
std::vector<std::string> ProblemsOf(std::string_view path);

/// Forgets every template; those in use are not touched.
void Clear();

}
