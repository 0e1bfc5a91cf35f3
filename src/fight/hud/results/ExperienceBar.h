// The player's experience after a match: the bar fills from where it stood before, over every level that he has gained.
#pragma once

#include "engine/scene/SceneObject.h"

#include <cstdint>

class Label;
class ProgressBar;

class ExperienceBar : public Component
{
public:
    Ref<Label> labelLevel;
    Ref<Label> labelXp;
    Ref<ProgressBar> barXp;

    /// As it was before the match.
    void Rewind();
    /// Up to what he has now.
    void Fill();
    void Describe(Fields& f) override;

private:
    void Show(int level, int64_t xp);
    Routine Climb();

    int m_level = 1;
};
