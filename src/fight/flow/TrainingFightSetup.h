// The drill of a training fight, as the fight knows it. The code that begins and leads drills is in fight/drills.
#pragma once

#include "player/drills/ScenarioDef.h"

#include <optional>

class TrainingFightSetup
{
public:
    static constexpr const char* SUBMISSION_QTE_SCENARIO_ID = "submission_qte";
    static constexpr const char* PINS_QTE_SCENARIO_ID = "pins_qte";

    /// Returns the running drill; null if the match isn't a drill.
    static const ScenarioDef* ActiveScenario();
    /// Returns the part of the full health that the player's fighter has throughout a drill, whatever hits the fighter.
    static float PlayersHealth();
    static Difficulty ActiveDifficulty() { return s_difficulty; }
    static void Choose(const ScenarioDef& scenario, Difficulty difficulty);
    /// Whether the fight stands still until the player's first correct input in a hold.
    static inline bool InputFrozen = false;

    /// The fight's questions to the running drill. ScenarioController installs itself here.
    struct Drill
    {
        virtual ~Drill() = default;
        /// Whether the drill is won or lost, so that nothing counts any more.
        virtual bool IsOver() const = 0;
        /// Whether the drill's result is shown, so that the fight can't be paused.
        virtual bool IsEndShown() const = 0;
        /// Whether the drill asks the player to hurt the opponent; otherwise nobody loses health.
        virtual bool AllowsDamage() const = 0;
        /// Returns the seconds that are left for the drill; absent if it has no time limit.
        virtual std::optional<float> SecondsLeft() const = 0;
    };
    static inline Drill* drill = nullptr;

private:
    static inline const ScenarioDef* s_scenario = nullptr; // the last chosen drill
    static inline Difficulty s_difficulty = Difficulty::Beginner;
};
