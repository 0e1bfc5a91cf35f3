// The banner that flies over the cage tournament when a new round begins.
#pragma once

#include "engine/scene/SceneObject.h"

class Label;
class StarBurst;
enum class eVexholdPhases : int;

class VexholdPhaseChangeAnimator : public Component
{
public:
    Ref<Label> labelPhaseHeader;
    Ref<StarBurst> phaseChangeParticles;

    std::function<void()> OnPhaseChangeAnimationComplete;

    void Describe(Fields& f) override;
    void OnPhaseChangeAnimationStart(eVexholdPhases phase);
    bool IsPlaying() const { return Object().IsActive(); }

private:
    Routine Fly();
};
