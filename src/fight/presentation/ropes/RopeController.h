// The four sides of one set of ropes, and their swinging during a fight.
#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "fight/kinds/arena/eRopeAnimations.h"
#include "fight/kinds/arena/eRopeControllerType.h"
#include "fight/presentation/BodyVolume.h"

#include <map>
#include <memory>

class ControlsScript;
class Material;
class MoveInfo;
class RopeAnim;
class RopeScript;
class TagTeam;
struct RopeObject;

class RopeController : public Component
{
public:
    eRopeControllerType m_ropeControllerType = eRopeControllerType::ROPES_DEFAULT;
    Ref<RopeScript> m_rightRope;
    Ref<RopeScript> m_leftRope;
    Ref<RopeScript> m_frontRope;
    Ref<RopeScript> m_backRope;
    // the ropes' material in episodes of special shows (see IsSpecialShow); null: always the usual one
    std::shared_ptr<Material> m_ZOVMat;

    /// Loads the animations for the moves of a team's fighters. Missing ones are logged and skipped.
    void ExtractRopeAnimInfo(const TagTeam& team);
    void SetAnimatorsToValue(eRopeAnimations value, const ControlsScript* fighter, const RopeObject& entry);
    void SetAnimatorSpeed(float speed);
    void ResetAnimators();
    void OpenTowards(Vec3 eye);
    /// Bends the ropes around a fighter who leans on them (RopeScript::GiveWay).
    void GiveWay(Vec3 place, const Capsules& trunk) const;
    /// Lifts the ropes off the back of somebody who crawls through below them (RopeScript::LetThrough).
    void LetThrough(const Capsules& trunk) const;
    /// Sets the opacity of all ropes, from 0 to 1.
    void SetOpacity(float opacity);

    void OnStarted() override;
    void Describe(Fields& f) override;

private:
    void Extract(const MoveInfo& move);
    template <class Do> void ForAll(Do what) const;

    std::map<eRopeAnimations, std::shared_ptr<const RopeAnim>> m_ropeAnimDict;
};
