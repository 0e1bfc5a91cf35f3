// A taut sheet in the x and z plane of its object, such as a ring's mat. It gives way where something falls on it, and
// swings back.
#pragma once

#include "engine/base/Event.h"
#include "engine/render/models/MeshRenderer.h"

class TautSheet : public MeshRenderer
{
public:
    /// Takes the place of a flat mesh, and hides it.
    void Replace(MeshRenderer& flat);
    /// Presses the sheet down by `depth` metres below that point of the world, as if something fell on it.
    static void StrikeAt(Vec3 worldPoint, float depth);

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;
    void OnFrame() override;

private:
    struct Dent
    {
        Vec3 place; // where something has struck the sheet, in the object's space
        float depth = 0.0f;
        float seconds = 0.0f;
        float Now() const;
    };
    void Strike(Vec3 worldPoint, float depth);
    void Shape();

    std::vector<Dent> m_dents;
    Connection m_strikes;
};
