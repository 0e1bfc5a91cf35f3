// The player's experience after a match: the bar fills from where it stood before, over every level that he has gained.
#pragma once

#include "engine/scene/SceneObject.h"

#include <cstdint>

class Label;
class ProgressBar;
class StarBurst;

class ExperienceBar : public Component
{
public:
    Ref<Label> labelLevel;
    Ref<Label> labelXp;
    Ref<ProgressBar> barXp;
    Ref<StarBurst> burst; // at each new level

    /// As it was before the match.
    void Rewind();
    void Show(int level, int64_t xp);
    /// Up to what he has now.
    void Fill();
    bool IsFilling() const { return m_climbing.IsRunning(); }
    /// At once.
    void Finish();
    void Describe(Fields& f) override;

private:
    Routine Climb();

    int m_level = 1;
    RoutineHandle m_climbing;
};
