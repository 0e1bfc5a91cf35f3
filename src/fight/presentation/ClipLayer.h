// Draws a figure in another clip than the fight's. The figure stays where the fight has moved it.
#pragma once

#include "engine/anim/Poser.h"

class ClipLayer
{
public:
    /// Finds the joints and returns true if the figure is another one than before.
    bool BelongTo(SceneObject& figure, const std::shared_ptr<const Skeleton>& skeleton);
    /// Moves the figure's pose towards the clip's pose at `place`: not at all if `share` is 0, completely if it is 1.
    void BlendTowards(const Clip& clip, float place, bool isMirrored, float share);
    /// Keeps the figure's present pose, so that another clip can begin with it.
    void StorePose();
    /// Moves the figure's pose towards the one that was kept: not at all if `share` is 0, completely if it is 1.
    void TurnToKept(float share) { TurnTo(m_kept, share); }
    /// Radians by which the hips are turned from that pose.
    float TurnFromKept() const;
    /// Notes the figure's present pose.
    void Read(std::vector<Pose>& poses) const;
    /// Moves the figure's pose towards one that was noted.
    void TurnTo(const std::vector<Pose>& poses, float share);

private:
    Ref<SceneObject> m_figure;
    std::vector<Ref<SceneObject>> m_joints;
    std::vector<Pose> m_before, m_kept;
    Poser m_poser;
};
