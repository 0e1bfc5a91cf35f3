// A match of the story in which the player learns to fight. A victory counts as in any other match. After a defeat, the
// match is repeated with full health; the player can't leave it before it is won.
#pragma once

#include "fight/flow/ModeProgression.h"
#include "player/save/eTutorial.h"

class StoryModeProgressionData;

class LessonMatch : public ModeProgression
{
public:
    /// Begins the match of this lesson, and leads straight into the ring.
    static void Begin(eTutorial step);
    /// Turns a match that the player has begun on the map into a lesson.
    static void TurnIntoLesson(eTutorial step);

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
