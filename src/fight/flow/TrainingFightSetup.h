// The drill that a training fight is for, as the fight knows it. Who begins one and leads it stands in fight/drills.
#pragma once

#include "player/drills/ScenarioDef.h"

#include <optional>

class TrainingFightSetup
{
public:
    static constexpr const char* SUBMISSION_QTE_SCENARIO_ID = "submission_qte";
    static constexpr const char* PINS_QTE_SCENARIO_ID = "pins_qte";

    /// Null in any other match.
    static const ScenarioDef* ActiveScenario();
    /// The part of his health that a drill begins with, and that no hit takes from him.
    static float PlayersHealth();
    static Difficulty ActiveDifficulty() { return s_difficulty; }
    static void Choose(const ScenarioDef& scenario, Difficulty difficulty);
    /// A hold waits for the first right answer: it is heard, though the fight stands still.
    static inline bool InputFrozen = false;

    /// What the fight asks whoever leads the drill: ScenarioController installs itself.
    struct Drill
    {
        virtual ~Drill() = default;
        /// The drill is won or lost: nothing that happens counts any more.
        virtual bool IsOver() const = 0;
        /// Its result is shown: nobody pauses the fight.
        virtual bool IsEndShown() const = 0;
        /// The drill asks the player to hurt the opponent; otherwise nobody loses health.
        virtual bool AllowsDamage() const = 0;
        /// Nothing for one that takes its time.
        virtual std::optional<float> SecondsLeft() const = 0;
    };
    static inline Drill* drill = nullptr;

private:
    static inline const ScenarioDef* s_scenario = nullptr; // chosen last
    static inline Difficulty s_difficulty = Difficulty::Beginner;
};
