// One side of the ring: its ropes and their swinging. The object's forward direction points out of the ring.
#pragma once

#include "determinism/run/ShownInSteps.h"
#include "engine/scene/Component.h"
#include "fight/presentation/BodyVolume.h"
#include "fight/presentation/ropes/RopeAnim.h"

#include <memory>
#include <vector>

class Material;
class Rope;

class RopeScript : public Component
{
public:
    std::vector<Ref<Rope>> m_ropes;
    float speed = 1.0f;

    /// Plays the clip from its beginning; null lets the ropes come to rest.
    void PlayAnimation(std::shared_ptr<const RopeAnim> clip) { m_clip.Set(std::move(clip)); }
    void ResetAnimator() { PlayAnimation(nullptr); }
    void ShowRopes(bool isVisible);
    /// Sets how opaque the ropes are, from 0 to 1.
    void SetOpacity(float opacity);
    void SetMaterial(const std::shared_ptr<Material>& material);
    /// Bends the ropes around the trunk of a fighter who stands in the ring at `place` and leans on them. Call for each
    /// drawn picture.
    void GiveWay(Vec3 place, const Capsules& trunk) const;
    /// Lifts the ropes off the back of somebody who crawls through below them. Call for each drawn picture.
    void LetThrough(const Capsules& trunk) const;
    /// Whether the point is on the ring's side of these ropes and not too close to them.
    bool IsInFront(Vec3 eye) const;

    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void Push(const RopePush& push) const;

    void Begin();

    ShownInSteps<std::shared_ptr<const RopeAnim>> m_clip{[this] { Begin(); }};
    float m_seconds = 0.0f;
    size_t m_next = 0; // the next impact of the clip
};
