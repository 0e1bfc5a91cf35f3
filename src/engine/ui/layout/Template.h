// Creates things on the screen from layout files, content/ui/<path>.xml, which are loaded once and kept.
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

/// Creates a copy of the template below the parent, and activates it once it is complete. Absent, and logged, if there
/// is no such file.
Ref<SceneObject> Make(std::string_view path, SceneObject& parent, CopyName name = CopyName::Marked);
/// Creates a copy of the template, and returns its component of class T. Absent, and logged, if the copy has no such
/// component.
template <class T> Ref<T> Make(std::string_view path, SceneObject& parent, CopyName name = CopyName::Marked)
{
    Ref<SceneObject> made = Make(path, parent, name);
    T* found = made ? made->Get<T>() : nullptr;
    if (made && !found) ReportMissing(path, typeid(T));
    return found;
}
/// Creates the rows of a list, named by their index: "Inbox_{0:D2}" gives Inbox_00, Inbox_01 ...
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

/// All mistakes in a template's file and in those that it uses.
std::vector<std::string> ProblemsOf(std::string_view path); // for tests
/// Registers a scene whose content is a layout, from anywhere in the content folder.
void RegisterScene(std::string name, std::string path); // At rest: nothing calls this yet
/// Registers the loaders for templates of things in the world: layouts and models anywhere in the content folder.
void RegisterLoaders();

/// Drops all templates from memory; copies aren't affected.
void Clear();

}
