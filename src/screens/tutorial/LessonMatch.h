// A match of the story in which the player learns to fight. Won, it counts there like any other; lost, it is fought
// again, with all his health, and there is no other way out of it.
#pragma once

#include "fight/flow/ModeProgression.h"
#include "player/save/eTutorial.h"

class StoryModeProgressionData;

class LessonMatch : public ModeProgression
{
public:
    /// Straight into the ring.
    static void Begin(eTutorial step);
    /// Of a match that the player begins on the map.
    static void TakeOver(eTutorial step);

    LessonMatch(eTutorial step, std::shared_ptr<StoryModeProgressionData> story);

    Place GetPlace() const override;
    MatchOutcome HandleWin() override;
    MatchOutcome HandleLoss() override;
    bool HasNextMatch() const override { return m_isLost; }
    void BeginNextMatch() override;

private:
    eTutorial m_step;
    std::shared_ptr<StoryModeProgressionData> m_story;
    bool m_isLost = false;
};
