// The place of a wrestler or manager on the ladder of ranks and levels, and the place after the chosen training. The
// bar shows the whole rank, with a mark at each level.
#pragma once

#include "engine/scene/SceneObject.h"
#include "roster/ranks/Levels.h"

#include <string>

class GainBar;
class Label;

class TrainingLadder : public Component
{
public:
    struct Place
    {
        int level = 0; // counted from 0
        int xp = 0;
    };

    Ref<Label> labelRank, labelLevel, labelExperience;
    Ref<GainBar> barExperience;
    Ref<SceneObject> objMarks;

    void Describe(Fields& f) override;
    /// `rank` is counted from 0, and `levels` are those of this rank.
    void Show(int rank, int maxRank, const Levels::List& levels, const Place& now, const Place& then);
    /// Returns a text for a value that the training raises: "560 > 705", with the new value in green. If they read the
    /// same, the text has only one of them.
    static std::string Grown(float now, float then, const char* format = "{0:n0}");
};
