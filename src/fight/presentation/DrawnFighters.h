// Corrects the poses of the two fighters for the picture: while they wait, each stands in a guard of their own, and
// where they touch each other, hands and bodies really meet. The fight never uses these poses: after drawing, the
// fighters are again as the last step left them.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/ForPicture.h"
#include "fight/presentation/DrawnArrival.h"
#include "fight/presentation/DrawnBrace.h"
#include "fight/presentation/DrawnBreath.h"
#include "fight/presentation/DrawnCharge.h"
#include "fight/presentation/DrawnDaze.h"
#include "fight/presentation/DrawnDodge.h"
#include "fight/presentation/DrawnEffort.h"
#include "fight/presentation/DrawnFeet.h"
#include "fight/presentation/DrawnGrip.h"
#include "fight/presentation/DrawnGuard.h"
#include "fight/presentation/DrawnImpact.h"
#include "fight/presentation/DrawnLying.h"
#include "fight/presentation/DrawnPace.h"
#include "fight/presentation/DrawnPair.h"
#include "fight/presentation/DrawnPause.h"
#include "fight/presentation/DrawnPoses.h"
#include "fight/presentation/DrawnReaction.h"
#include "fight/presentation/DrawnStart.h"
#include "fight/presentation/DrawnSwing.h"
#include "fight/presentation/DrawnWait.h"
#include "fight/presentation/SteadyLimbs.h"

#include <array>
#include <optional>

class DrawnFighters final : public Component
{
public:
    struct Course // a clip, and how far the last step has played it
    {
        const Clip* clip = nullptr;
        float place = 0.0f, weight = 1.0f;
    };
    /// Where this fighter's limb strikes in the drawn picture; nothing while it doesn't.
    static std::optional<Vec3> BlowOf(int playerNum);

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    void Bend();
    /// Stores the pose of the joint and of all joints below it, so that it can be restored after drawing.
    void Remember(SceneObject& joint);

    DrawnPoses m_poses;
    std::array<Course, 2> m_before; // the clips at the last step
    DrawnPair m_pair;
    DrawnGrip m_grip;
    std::array<DrawnGuard, 2> m_guards;
    std::array<DrawnReaction, 2> m_reactions;
    std::array<DrawnLying, 2> m_lyings;
    DrawnWait m_wait;
    std::array<DrawnStart, 2> m_starts;
    std::array<DrawnPace, 2> m_paces;
    std::array<DrawnCharge, 2> m_charges;
    std::array<DrawnBrace, 2> m_braces;
    std::array<DrawnBreath, 2> m_breaths;
    std::array<DrawnDaze, 2> m_dazes;
    std::array<DrawnDodge, 2> m_dodges;
    DrawnArrival m_arrival;
    DrawnImpact m_impact;
    std::array<Landing, 2> m_landings;
    std::array<DrawnFeet, 2> m_feet;
    std::array<DrawnEffort, 2> m_efforts;
    std::array<DrawnSwing, 2> m_swings;
    std::array<SteadyLimbs, 2> m_steady;
    std::array<DrawnPause, 2> m_pauses;
    Connection m_step, m_falls;
    ForPicture m_picture;
};
