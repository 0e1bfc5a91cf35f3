// The vault's round door: bolts, a wheel, and effects that make its weight heard and felt.
#pragma once

#include "engine/scene/SceneObject.h"

#include <algorithm>

class ParticleSpawnner;

class VaultDoor : public Component
{
public:
    Ref<SceneObject> Door, Wheel, Bolts; // parts of the door's model
    Ref<ParticleSpawnner> VaultCloseParticle;

    void Open() { SetOpen(true); }
    void Close() { SetOpen(false); }
    /// Starts to turn the wheel, which turns with the reel above the door and slows down with it.
    void Spin()
    {
        m_spin = 1.0f;
        m_slowing = 0.0f;
    }
    void Slow(float seconds) { m_slowing = 1.0f / std::max(seconds, 0.1f); }

    void Describe(Fields& f) override;
    void OnFrame() override;

private:
    void SetOpen(bool isOpen);
    void OnVaultClosed() const;

    bool m_isOpen = false;
    float m_way = 0.0f;     // how far the door is open: 0: closed, 1: open
    float m_spin = 0.0f;    // speed of the wheel; 1: full speed
    float m_slowing = 0.0f; // speed that the wheel loses per second
    float m_turned = 0.0f;  // angle of the wheel in degrees
};
