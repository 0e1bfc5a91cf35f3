// Gives back what a character's model brought along, as soon as the model is destroyed: its textures, materials and
// particles. What others still use stays.
// At rest: a model with one; assets go by themselves once nobody holds them.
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
    // Settings of the models' makers. Whatever they say, an asset is freed with its last user.
    bool m_forceRelease = false;
    bool m_isUnloadAssets = true;

    void Describe(Fields& f) override;
    void OnStarted() override { ISDestroy(); }
    void OnDestroyed() override;

    /// Looks again at what is below its object. Call it when the model is complete.
    void Reset();
    void OnTextureList();
    void ISDestroy();
    /// Shows or hides the objects of all particle systems.
    void SetStatus(bool flag);

private:
    void OnClear();

    bool m_IsDestory = false; // there is something to release
};
