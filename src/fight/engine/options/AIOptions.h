// What the computer's fighters are made of.
#pragma once

#include "engine/base/NamedEnum.h"

#include <string>
#include <vector>

class Fields;

NAMED_ENUM(AIEngine, RandomAI, FuzzyAI, QVCustomAI)

NAMED_ENUM(AIDifficultyLevel, VeryEasy, Easy, Normal, Hard, VeryHard, Impossible)

NAMED_ENUM(AIBehavior, Any, VeryDefensive, Defensive, Balanced, Aggressive, VeryAggressive)

struct AIDifficultySettings
{
    AIDifficultyLevel difficultyLevel = AIDifficultyLevel::VeryEasy;
    bool overrideTimeBetweenDecisions = false;
    float timeBetweenDecisions = 0.0f; // seconds, as below
    bool overrideTimeBetweenActions = false;
    float timeBetweenActions = 0.05f;
    bool overrideAggressiveness = false;
    float aggressiveness = 0.5f;
    bool overrideRuleCompliance = false;
    float ruleCompliance = 0.9f;
    bool overrideComboEfficiency = false;
    float comboEfficiency = 1.0f;
    AIBehavior startupBehavior = AIBehavior::Any;

    void Describe(Fields& f);
};

struct AIOptions
{
    AIEngine engine = AIEngine::RandomAI;
    bool attackWhenEnemyIsDown = false;
    bool moveWhenEnemyIsDown = false;
    float inputFrequency = 0.3f; // seconds
    float m_attackRange = 10.0f; // from where an opponent can be reached
    std::vector<AIDifficultySettings> difficultySettings;
    AIDifficultyLevel selectedDifficultyLevel = AIDifficultyLevel::Normal;
    int selectedDifficulty = -1; // among the settings; -1: none

    void Describe(Fields& f);
};
