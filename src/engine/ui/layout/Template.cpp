#include "engine/ui/layout/Template.h"

#include "engine/base/TypeName.h"
#include "engine/base/program/Log.h"
#include "engine/data/OfPackages.h"
#include "engine/data/ResourceHold.h"
#include "engine/render/models/Model.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/layout/LayoutBuilder.h"
#include "engine/ui/layout/LayoutDefaults.h"
#include "engine/ui/layout/LayoutFiles.h"
#include "engine/ui/widgets/Widget.h"

#include <map>

namespace {

struct Layout
{
    std::shared_ptr<ObjectTemplate> objects; // the layout's objects; null if there is no layout file with this path
    bool isAnchored = false;                 // the outermost element is anchored to the copy's parent
    bool fits = true;                        // whether its components find all elements that they need
    std::vector<std::string> problems;
};

auto& KnownLayouts()
{
    static auto& layouts = *new OfPackages<std::map<std::string, Layout, std::less<>>>;
    return layouts.GetOrMake();
}

Layout ReadOnce(const std::string& path)
{
    Layout made;
    // keeps models in memory while the layout is made: they are searched again for each member that has no element
    const Resources::Hold models;
    if (std::optional<LayoutNode> root = LayoutFiles::Read(path, made.problems)) {
        const size_t before = made.problems.size();
        LayoutDefaults::Complete(*root, made.problems);
        made.fits = made.problems.size() == before;
        made.objects = std::make_shared<ObjectTemplate>(LayoutBuilder(made.problems).Build(*root));
        made.isAnchored = root->Find("anchor") != nullptr;
    }
    return made;
}

Layout Read(const std::string& path)
{
    Layout made = ReadOnce(path);
    // a pack of content may have layouts for another version of the game
    if (!made.fits && LayoutFiles::UseOwnOnly(true)) {
        Layout own = ReadOnce(path);
        if (own.fits)
            Log::Error(made.problems.back() +
                       ". The game shows its own layouts, since these are for another version of it");
        else
            LayoutFiles::UseOwnOnly(false);
        if (own.fits) made = std::move(own);
    }
    for (const std::string& problem : made.problems) Log::Error(problem);
    return made;
}

const Layout& Find(std::string_view path)
{
    auto known = KnownLayouts().find(path);
    if (known != KnownLayouts().end()) return known->second;
    Layout made = Read(std::string(path));
    return KnownLayouts()[std::string(path)] = std::move(made);
}

/// Anchors the outermost element, which has nothing around it in its file, to the parent of its copy.
void HoldInParent(SceneObject& object, SceneObject& parent)
{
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
    const Layout& found = Find(path);
    if (!found.objects) {
        Log::Error("there is no template " + std::string(path));
        return nullptr;
    }
    SceneObject& made = found.objects->CopyAsleep(&parent, name);
    if (made.Layer() != parent.Layer()) made.SetLayer(parent.Layer(), true);
    // Adds the depth of the draw group around the copy, since depths in a file are relative to it.
    auto* group = parent.GetInParents<DrawGroup>();
    if (group && group->Depth() != 0)
        for (DrawGroup* inner : made.GetAllInChildren<DrawGroup>(true))
            inner->SetDepth(inner->Depth() + group->Depth());
    if (found.isAnchored) HoldInParent(made, parent);
    made.SetActive(true);
    return made;
}

void Templates::ReportMissing(std::string_view path, const std::type_info& component)
{
    Log::Error("the template " + std::string(path) + " has no " + TypeName(component) +
               ": is the class registered, and named like the file?");
}

bool Templates::Exists(std::string_view path) { return Find(path).objects != nullptr; }
std::vector<std::string> Templates::ProblemsOf(std::string_view path) { return Find(path).problems; }

void Templates::Clear()
{
    KnownLayouts().clear();
    LayoutFiles::Clear();
}

static Routine BuildScene(std::string path)
{
    auto content = Resources::Load<ObjectTemplate>(path);
    if (content)
        content->Instantiate(nullptr, CopyName::Kept);
    else
        Log::Error("there is no layout " + path + " for a scene");
    co_return;
}

void Templates::RegisterScene(std::string name, std::string path)
{
    Scenes::Register(std::move(name), [path = std::move(path)](Scene&) { return BuildScene(path); });
}

void Templates::RegisterLoaders()
{
    Resources::RegisterLoader<ObjectTemplate>(".xml",
                                              [](const std::string& path, auto&) { return Read(path).objects; });
    Resources::RegisterLoader<ObjectTemplate>(".glb", [](const std::string& path, auto&) {
        auto model = Resources::Load<Model>(path);
        return model ? std::make_shared<ObjectTemplate>(model->Instantiate()) : nullptr;
    });
}
