// Corrects the poses of the two fighters for the picture: while they wait, each stands in a guard of their own, and
// where they touch each other, hands and bodies really meet. The fight never uses these poses: after drawing, the
// fighters are again as the last step left them.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/ForPicture.h"
#include "fight/presentation/DrawnArrival.h"
#include "fight/presentation/DrawnClimb.h"
#include "fight/presentation/DrawnFighter.h"
#include "fight/presentation/DrawnGrip.h"
#include "fight/presentation/DrawnHold.h"
#include "fight/presentation/DrawnImpact.h"
#include "fight/presentation/DrawnLift.h"
#include "fight/presentation/DrawnPair.h"
#include "fight/presentation/DrawnPoses.h"
#include "fight/presentation/DrawnWait.h"

#include <array>
#include <optional>

class DrawnFighters final : public Component
{
public:
    /// Where this fighter's limb strikes in the drawn picture; nothing while it doesn't.
    static std::optional<Vec3> BlowOf(int playerNum);
    /// How often a climber has kicked the opponent from the ladder; nothing while they don't fight there.
    static std::optional<int> KicksFromLadder();

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    using ActingPair = std::array<ActingFighter, 2>;
    void Bend();
    void HoldThings(const ActingPair& acting, const PlayedPair& drawn);
    /// Stores the pose of the joint and of all joints below it, so that it can be restored after drawing.
    void Remember(SceneObject& joint);

    DrawnPoses m_poses;
    std::array<DrawnFighter, 2> m_fighters;
    DrawnWait m_wait;
    DrawnGrip m_grip;
    DrawnClimb m_climb;
    DrawnHold m_hold;
    DrawnLift m_lift;
    DrawnArrival m_arrival;
    DrawnImpact m_impact;
    DrawnPair m_pair;
    Connection m_step, m_falls;
    ForPicture m_picture;
};
