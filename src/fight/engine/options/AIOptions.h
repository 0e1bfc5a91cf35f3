// Settings of the computer's fighters.
#pragma once

#include "engine/base/NamedEnum.h"

#include <string>
#include <vector>

class Fields;

NAMED_ENUM(AIEngine, RandomAI, FuzzyAI, QVCustomAI)

NAMED_ENUM(AIDifficultyLevel, VeryEasy, Easy, Normal, Hard, VeryHard, Impossible)

struct AIDifficultySettings
{
    AIDifficultyLevel difficultyLevel = AIDifficultyLevel::VeryEasy;

    void Describe(Fields& f);
};

/// At rest: the choice between several kinds of computer opponents and levels of difficulty, which nothing offers yet.
/// The game mode and both teams decide the difficulty.
struct AIOptions
{
    AIEngine engine = AIEngine::RandomAI;
    // distance between the fighters, in percent of the longest one, up to which the computer can strike
    float m_attackRange = 10.0f;
    std::vector<AIDifficultySettings> difficultySettings;
    AIDifficultyLevel selectedDifficultyLevel = AIDifficultyLevel::Normal;
    int selectedDifficulty = -1; // index in difficultySettings; -1: none

    void Describe(Fields& f);
};
