/*
 * Turns layout files into objects that can be copied. Find reads and builds a file at its first
 * use and keeps the result on a scene of its own; Make copies that original below a parent, fits
 * layer, depths and anchors to the new place, and only then activates the copy. Everything lives
 * in one shared state until Clear.
 */
#include "engine/ui/Template.h"

#include "engine/base/Log.h"
#include "engine/base/TypeName.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/DrawGroup.h"
#include "engine/ui/LayoutBuilder.h"
#include "engine/ui/LayoutDefaults.h"
#include "engine/ui/LayoutFiles.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widget.h"

#include <map>

namespace {

struct Template
{
    SceneObject* original = nullptr; // never active; in a scene of its own
    bool isAnchored = false;         // to whatever it is put into
    std::vector<std::string> problems;
};

struct State
{
    std::map<std::string, Template, std::less<>> templates;
    std::unique_ptr<Scene> shelf; // no scene load reaches it, and nobody finds what stands there
};
State& Get()
{
    static State* state = new State;
    return *state;
}

// A file that can't be read is kept too, without an original, so it is neither read nor logged
// again by later calls. The reference holds until Clear, as a map doesn't move its entries.
const Template& Find(std::string_view path)
{
    State& state = Get();
    auto known = state.templates.find(path);
    if (known != state.templates.end()) return known->second;
    Template made;
    if (std::optional<LayoutNode> root = LayoutFiles::Read(path, made.problems)) {
        LayoutDefaults::Complete(*root, made.problems);
        if (!state.shelf) state.shelf = std::make_unique<Scene>("Templates");
        made.original = &LayoutBuilder(made.problems).Build(*root);
        made.original->MoveToRootOf(*state.shelf);
        made.isAnchored = root->Find("anchor") != nullptr;
    }
    for (const std::string& problem : made.problems) Log::Error(problem);
    return state.templates[std::string(path)] = std::move(made);
}

/// The outermost element has nothing around it in its file: its anchors hold on to what its copy is put into.
void HoldInParent(SceneObject& object, SceneObject& parent)
{
    // The nearest object upwards with a Widget or a UiRoot counts, the parent included; plain
    // objects between are passed over.
    SceneObject* around = &parent;
    while (around && !around->Get<Widget>() && !around->Get<UiRoot>()) around = around->Parent();
    if (!around) around = &UiRoot::Get().Object();
    auto& widget = *object.Get<Widget>();
    for (Anchor* anchor : {&widget.leftAnchor, &widget.rightAnchor, &widget.bottomAnchor, &widget.topAnchor})
        anchor->target = around;
}

}

Ref<SceneObject> Templates::Make(std::string_view path, SceneObject& parent, CopyName name)
{
    const Template& found = Find(path);
    if (!found.original) {
        Log::Error("there is no template " + std::string(path));
        return nullptr;
    }
    SceneObject& made = SceneObject::Copy(*found.original, &parent, name == CopyName::Kept);
    if (made.Layer() != parent.Layer()) made.SetLayer(parent.Layer(), true);
    // Depths in a file count from the group that its copy is put into.
    auto* group = parent.GetInParents<DrawGroup>();
    // Looked up from the parent, so that a group on the copy itself isn't taken for it. In a group
    // of depth 5, an inner depth of 2 becomes 7.
    if (group && group->Depth() != 0)
        for (DrawGroup* inner : made.GetAllInChildren<DrawGroup>(true))
            inner->SetDepth(inner->Depth() + group->Depth());
    if (found.isAnchored) HoldInParent(made, parent);
    made.SetActive(true);
    return made;
}

// Only logs: the copy stays below its parent, though the caller gets an absent reference.
void Templates::ReportMissing(std::string_view path, const std::type_info& component)
{
    Log::Error("the template " + std::string(path) + " has no " + TypeName(component) +
               ": is the class registered, and named like the file?");
}

// Asking loads the template as well, and logs its problems if it is the first use.
bool Templates::Exists(std::string_view path) { return Find(path).original != nullptr; }
std::vector<std::string> Templates::ProblemsOf(std::string_view path) { return Find(path).problems; }

void Templates::Clear()
{
    // The originals go with their scene; copies stand below their own parents and stay. The layout
    // files are cleared too, so that the next use doesn't build from what they had kept.
    Get() = {};
    LayoutFiles::Clear();
}
