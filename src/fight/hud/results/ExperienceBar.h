// The player's experience after a match: the bar fills from the earlier value, over all levels that the player has
// gained. Subclasses show other kinds of progress.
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
    Ref<StarBurst> burst; // plays at each new level

    /// Shows the experience from before the match.
    void Rewind();
    void Show(int level, int64_t xp);
    /// Fills the bar up to the current experience. `stopsAtLevel`: ends as soon as the shown level is complete.
    void Fill(bool stopsAtLevel = false);
    /// Whether the player has a higher level than the bar shows.
    bool HasNewLevel() const { return m_level < LevelNow(); }
    bool IsFilling() const { return m_climbing.IsRunning(); }
    /// Shows the final state at once.
    void Finish();
    void Describe(Fields& f) override;

protected:
    virtual int LevelNow() const;
    virtual int64_t PointsNow() const;              // The points within the current level.
    virtual int64_t PointsToLeave(int level) const; // The points that complete the level; 0 for the last level.
    virtual std::string NameOf(int level) const;

private:
    float PartOf(int level, int64_t points) const;
    Routine Climb(bool stopsAtLevel);

    int m_level = 1;
    RoutineHandle m_climbing;
};
