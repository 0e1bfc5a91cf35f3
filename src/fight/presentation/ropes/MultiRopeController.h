// The sets of ropes of a ring. Only the one that the current move needs is visible.
#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/ForPicture.h"
#include "fight/kinds/arena/eRopeAnimations.h"
#include "fight/kinds/arena/eRopeControllerType.h"
#include "fight/presentation/BodyVolume.h"

#include <array>
#include <vector>

class ControlsScript;
class RopeController;
class TagTeam;
struct RopeObject;

class MultiRopeController : public Component
{
public:
    std::vector<Ref<RopeController>> m_ropeController;

    void ExtractRopeAnimInfo(const TagTeam& team) const;
    /// Starts a rope animation for a move of that fighter.
    void SetAnimatorsToValue(eRopeControllerType type, eRopeAnimations value, const ControlsScript* fighter,
                             const RopeObject& entry) const;
    void SetRopeAnimationSpeed(float speed) const;

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override { m_picture = {}; }

private:
    /// Hides the ropes between `eye` and the ring, unless a move sets their visibility.
    void OpenTowards(Vec3 eye) const;

    /// Lets the ropes give way to fighters who are drawn leaning on them, and to partners who crawl in or out.
    void GiveWay();
    void LetThrough(const ControlsScript& fighter, BodyVolume& body) const;

    std::array<BodyVolume, 2> m_bodies, m_partners; // of the two fighters, and of partners who are in the ring, too
    ForPicture m_picture;
};
