// Frees the textures, materials and particles of a character's model when the model is destroyed, unless others use
// them.
// At rest: a model with one; assets are freed with their last user anyway.
#pragma once

#include "engine/scene/Component.h"

#include <memory>
#include <vector>

class Material;
class ParticleSystem;
class Texture;

class TextureReleaseComponent : public Component
{
public:
    std::vector<std::shared_ptr<Material>> m_MaterialList;
    std::vector<std::shared_ptr<Texture>> m_TextureList;
    std::vector<Ref<ParticleSystem>> m_MaterialParticleList;
    // Settings in the models' files, which have no effect: an asset is always freed with its last user.
    bool m_forceRelease = false;
    bool m_isUnloadAssets = true;

    void Describe(Fields& f) override;
    void OnStarted() override { ISDestroy(); }
    void OnDestroyed() override;

    /// Looks again for the assets that the object and its children use. Must be called when the model is complete.
    void Reset();
    void OnTextureList();
    void ISDestroy();
    /// Shows or hides the objects of all particle systems.
    void SetStatus(bool flag);

private:
    void OnClear();

    bool m_IsDestory = false; // true if the object uses assets that can be freed
};
