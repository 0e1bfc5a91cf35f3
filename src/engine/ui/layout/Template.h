// What stands on the screen, from layout files: content/ui/<path>.xml. Loaded once and kept.
//
//     auto row = Templates::Make("03_UI_Assets/Prefabs/Popup/PanelPopupLeaderboardObject", gridPlayers);
#pragma once

#include "engine/data/Text.h"
#include "engine/ui/layout/ObjectTemplate.h"

#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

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
/// The rows of a list, named by their index: "Inbox_{0:D2}" gives Inbox_00, Inbox_01 ...
template <class T>
std::vector<Ref<T>> MakeMany(std::string_view path, SceneObject& parent, size_t count, std::string_view nameFormat)
{
    std::vector<Ref<T>> made;
    while (made.size() < count) {
        Ref<T> one = Make<T>(path, parent);
        if (!one) break;
        one->Object().SetName(Text::Format(nameFormat, made.size()));
        made.push_back(one);
    }
    return made;
}
bool Exists(std::string_view path);

/// What is wrong in a template's file, and in those that it uses.
std::vector<std::string> ProblemsOf(std::string_view path);
/// A scene that holds what stands in a layout anywhere in the content folder.
void RegisterScene(std::string name, std::string path);
/// Templates of things in the world, from layouts and models anywhere in the content folder.
void RegisterLoaders();

/// Forgets every template; those in use are not touched.
void Clear();

}
