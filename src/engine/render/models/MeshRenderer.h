// Draws a mesh at its object's place, each part with the material of the same number.
#pragma once

#include "engine/base/Color.h"
#include "engine/render/Drawable.h"
#include "engine/render/models/Mesh.h"

class MeshRenderer : public Drawable
{
public:
    std::shared_ptr<Mesh> mesh;
    std::vector<std::shared_ptr<Material>> materials; // one for each part; the last one also serves all further parts
    Color tint;                                       // multiplied with the material's colour
    bool castsShadow = true;
    bool receivesShadow = true;

    void Describe(Fields& f) override;
    void AddTo(SceneView& view) override;
    bool IsSolid() const override { return true; }
    /// The mesh's bounding box along the world's axes; empty without a mesh.
    virtual Bounds WorldBounds() const;
    /// A copy of the part's material for this object alone, created at the first call. Null if it has none.
    Material* OwnMaterial(int part = 0);
    /// Lets what is behind the mesh shine through it: 0 shows nothing of the mesh, 1 nothing of what is behind.
    void SetOpacity(float opacity);

protected:
    void AddParts(SceneView& view, const DrawItem& like);

private:
    std::vector<std::shared_ptr<Material>> m_owned;
};
