// The depths of objects as seen from a light, which tell where its light reaches. Internal to rendering.
#pragma once

#include "engine/render/Drawable.h"

class ShadowMap
{
public:
    explicit ShadowMap(int side) : m_side(side) {}
    ~ShadowMap();
    ShadowMap(const ShadowMap&) = delete;
    ShadowMap& operator=(const ShadowMap&) = delete;

    /// From now on, objects are drawn into the map, as the light sees them through this matrix.
    void Begin(const Mat4& viewProjection);
    void SetOff() { m_isOn = false; }
    bool IsOn() const { return m_isOn; }
    bool Sees(Vec3 center, float radius) const { return m_isOn && m_frustum.Sees(center, radius); }

    int Side() const { return m_side; }
    unsigned Handle() const { return m_map; }
    const Frustum& Seen() const { return m_frustum; }
    /// Returns the matrix from the world into the map's texture.
    const Mat4& FromWorld() const { return m_fromWorld; }

private:
    void Make();

    int m_side; // width and height in texels
    bool m_isOn = false;
    Mat4 m_fromWorld{1.0f};
    Frustum m_frustum;
    unsigned m_map = 0;
    unsigned m_framebuffer = 0;
};
