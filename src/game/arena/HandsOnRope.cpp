/*
 * In each fixed step, pulls both hands from where the clip has put them towards the height and
 * depth of the rope, weighted by a firmness that changes gradually.
 */
#include "game/arena/HandsOnRope.h"

#include "engine/anim/Clip.h"
#include "engine/anim/Reach.h"
#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/presentation/Holds.h"

void HandsOnRope::Describe(Fields& f)
{
    MEMBERS(f, rope);
    SKIPPED(f, m_firmness);
}

void HandsOnRope::OnFixedStep()
{
    constexpr float secondsToSeize = 0.2f;
    const auto* control = Object().GetInChildren<AnimatorControl>();
    if (!control || !control->currentAnimationData) return;
    const PlayedClip played{control->Object(), *control->currentAnimationData->clip, control->GetCurrentClipPosition(),
                            control->currentMirror};
    for (size_t i = 0; i < m_firmness.size(); ++i) {
        const std::string side = i == 0 ? "L" : "R";
        m_firmness[i] = Towards(m_firmness[i], FirmnessOf("Hand" + side, played), Time::Delta() / secondsToSeize);
        const Limb arm(played.figure, "Hand" + side);
        const SceneObject* palm = played.figure.FindDeep("zpl " + side + " Hand");
        if (!arm || !palm || m_firmness[i] <= 0.0f) continue;
        // The palm keeps its own x, because the rope runs along that axis and may be held
        // anywhere.
        const Vec3 held(palm->Position().x, rope.y, rope.z);
        // Reach moves the end of the limb, not the palm, so the palm's distance to the rope is
        // added to the end's position.
        arm.Reach(arm.end->Position() + (held - palm->Position()) * m_firmness[i]);
    }
}
