/*
 * Finds and changes scene objects, and writes the values of experiments into members.
 * FindDeepChild and ChangeLayer walk the tree recursively from the object given. For experiments,
 * each path is resolved to a member, one of its two values is chosen, and SetExperimentValue
 * converts that to the member's type before writing.
 */
#include "core/helpers/Utility.h"

#include "core/wiring/MemberPlace.h"
#include "core/wiring/ReferenceValue.h"
#include "engine/base/Fields.h"
#include "engine/base/program/Log.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "game/GameManager.h"
#include "services/logging/GameLog.h"
#include "services/utilities/Convert.h"

SceneObject* Utility::FindChild(SceneObject& t, std::string_view name)
{
    return t.Name() == name ? &t : t.FindDeep(name);
}

SceneObject* Utility::FindDeepChild(SceneObject& parent, std::string_view childName)
{
    // Goes depth first: a child's whole branch is searched before the next sibling, so a deep
    // match can win over a shallower one further on. The parent's own name isn't tested, unlike in
    // FindChild.
    for (int i = 0; i < parent.ChildCount(); ++i) {
        SceneObject& child = parent.Child(i);
        if (Text::EqualsIgnoringCase(child.Name(), childName)) return &child;
        if (SceneObject* found = FindDeepChild(child, childName)) return found;
    }
    return nullptr;
}

static void SetLayerOfActive(SceneObject& object, int layer)
{
    object.SetLayer(layer);
    // An inactive child ends the walk in its branch, so active objects below it keep their layer.
    // The first object is changed even if it is inactive.
    for (int i = 0; i < object.ChildCount(); ++i)
        if (object.Child(i).IsActive()) SetLayerOfActive(object.Child(i), layer);
}

void Utility::ChangeLayer(SceneObject& parent, std::string_view strLayerName)
{
    int layer = Layers::Find(strLayerName);
    ASSERT(layer >= 0, "there is no layer called " + std::string(strLayerName));
    SetLayerOfActive(parent, layer);
}

void Utility::RefreshLabels(SceneObject& obj)
{
    for (Label* label : obj.GetAllInChildren<Label>()) label->MarkChanged();
}

void Utility::TextureRemove(Picture* t)
{
    if (t) t->SetTexture(nullptr);
}

bool Utility::HasAssetsOfItsOwn() { return GameManager::m_InstantiateSO; }

/// Sets the member to the value. Returns false if the value doesn't fit the member's type.
static bool SetExperimentValue(const MemberPlace& member, const Json& value)
{
    // Takes an optional; an empty one gives false before anything is written, so the member keeps
    // its value.
    auto set = [&](const auto& read) { return read && ReferenceValue(Json(*read)).WriteTo(member); };
    std::string text = Convert::ToText(value);
    switch (member.type->kind) {
    case FieldKind::Bool:
        return set(std::optional(Utility::ParseStrToInt(text, 0) == 1));
    case FieldKind::Float:
        return set(Text::ToDouble(text));
    case FieldKind::Int:
        return member.type->names ? set(Convert::ToInt(value)) : set(Text::ToInt64(text));
    case FieldKind::Text:
        return set(std::optional(text));
    default:
        return ReferenceValue(value).WriteTo(member);
    }
}

void Utility::SetExperimentProperties(Described& obj, const Json& data, bool experimentEnded)
{
    for (const auto& [path, values] : data.AllMembers()) {
        MemberPlace member = MemberPlace::Of(&obj).FindByPath(path, '^');
        if (!member || !values.IsList() || values.Count() != 2) continue;
        // The list holds the usual value, then the experiment's: with [1, 2], the member gets 2
        // while the experiment runs and 1 once it has ended.
        if (!SetExperimentValue(member, values[experimentEnded ? 0 : 1]))
            GameLog::Error("The experiment's value for " + path + " can't be read");
    }
}
