// Objects with their components, ready to be copied any number of times: a figure, an effect, a prop, a row of a list.
// Comes from a layout file or a model of its path:
//
//     auto cage = Resources::Load<ObjectTemplate>("18_ModifierAssets/Ring/Vexhold");
//     SceneObject& standing = cage->Instantiate();
//
// Whoever copies it again and again keeps it: like every asset it leaves the memory with its last holder.
#pragma once

#include "engine/data/Asset.h"
#include "engine/scene/SceneObject.h"

#include <memory>

enum class CopyName : int
{
    Marked, // "(Clone)" behind the template's name
    Kept
};

class ObjectTemplate final : public Asset
{
public:
    /// Takes the object to where no scene load reaches it and nobody finds it.
    explicit ObjectTemplate(SceneObject& original);
    ~ObjectTemplate() override;

    /// Never active. Its components may be read: Original().Get<SpecialGuestAnim>()->m_animClip.
    const SceneObject& Original() const { return *m_original; }

    /// As it stands in its file: below the parent, or at the root of the active scene. It wakes up when it is whole.
    SceneObject& Instantiate(SceneObject* parent = nullptr, CopyName name = CopyName::Marked) const;
    /// At that place in the world, before anything wakes up.
    SceneObject& InstantiateAt(Vec3 position, Quat rotation = {1.0f, 0.0f, 0.0f, 0.0f},
                               SceneObject* parent = nullptr) const;
    /// For whoever has more to set before it wakes up: the copy is still switched off.
    SceneObject& CopyAsleep(SceneObject* parent, CopyName name = CopyName::Marked) const;

private:
    std::unique_ptr<Scene> m_shelf;
    Ref<SceneObject> m_original;
};
