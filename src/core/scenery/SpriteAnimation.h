// Shows the cells of a picture one after the other, from one corner to the opposite one. CrowdSpriteAnimation does so
// on everything below its object, with one shared material.
// At rest: a layout that uses this component.
#pragma once

#include "engine/scene/SceneObject.h"

#include <memory>

class Material;

class SpriteAnimation : public Component
{
public:
    float _SwitchSpeedInSeconds = 0.25f;
    int _NumRows = 1;
    int _NumColumns = 1;

    void Describe(Fields& f) override;
    void OnStarted() override;
    void UpdateSpriteOffset();

protected:
    /// Returns the material that shows the cells; null if there is nothing to draw.
    virtual std::shared_ptr<Material> CreateOwnMaterial();

private:
    std::shared_ptr<Material> m_Material;
    Vec2 m_Offset{0.0f};
};

class CrowdSpriteAnimation : public SpriteAnimation
{
public:
    std::shared_ptr<Material> m_SourceMaterial;

    void Describe(Fields& f) override;

protected:
    std::shared_ptr<Material> CreateOwnMaterial() override;
};
