// Objects with their components, ready to be copied any number of times: a figure, an effect, a prop, a row of a list.
// Loaded from a layout file or a model:
//
//     auto cage = Resources::Load<ObjectTemplate>("18_ModifierAssets/Ring/Vexhold");
//     SceneObject& standing = cage->Instantiate();
//
// Keep the pointer to copy it often: like every asset, it leaves memory with its last user.
#pragma once

#include "engine/data/Asset.h"
#include "engine/scene/SceneObject.h"

#include <memory>

enum class CopyName : int
{
    Marked, // the copy has the template's name with "(Clone)" behind it
    Kept
};

class ObjectTemplate final : public Asset
{
public:
    /// Takes over an object, and moves it to where scene loads don't destroy it and searches don't find it.
    explicit ObjectTemplate(SceneObject& original);
    ~ObjectTemplate() override;

    /// The object that is copied. It is never active, but its components may be read:
    /// Original().Get<SpecialGuestAnim>()->m_animClip.
    const SceneObject& Original() const { return *m_original; }

    /// Creates a copy below the parent, or at the root of the active scene. It is activated once it is complete.
    SceneObject& Instantiate(SceneObject* parent = nullptr, CopyName name = CopyName::Marked) const;
    /// Creates a copy at that position in the world, before its components start.
    SceneObject& InstantiateAt(Vec3 position, Quat rotation = {1.0f, 0.0f, 0.0f, 0.0f},
                               SceneObject* parent = nullptr) const;
    /// Creates an inactive copy, so that the caller can set it up before its components start.
    SceneObject& CopyAsleep(SceneObject* parent, CopyName name = CopyName::Marked) const;

private:
    std::unique_ptr<Scene> m_shelf;
    Ref<SceneObject> m_original;
};
