// The player's experience after a match: the bar fills from where it stood before, over every level that he has gained.
// Others climb the same way: a subclass says what counts there.
#pragma once

#include "engine/scene/SceneObject.h"

#include <cstdint>
#include <string>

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

    /// Shows the experience as it was before the match.
    void Rewind();
    void Show(int level, int64_t xp);
    /// Up to what he has now.
    void Fill();
    bool IsFilling() const { return m_climbing.IsRunning(); }
    /// Shows all of it at once.
    void Finish();
    void Describe(Fields& f) override;

protected:
    virtual int LevelNow() const;
    virtual int64_t PointsNow() const;              // in that level
    virtual int64_t PointsToLeave(int level) const; // 0 for the last one
    virtual std::string NameOf(int level) const;

private:
    float PartOf(int level, int64_t points) const;
    Routine Climb();

    int m_level = 1;
    RoutineHandle m_climbing;
};
