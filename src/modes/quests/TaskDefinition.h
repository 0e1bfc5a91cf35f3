// What one task asks for, and what it gives. Tables have it as a text: the kind of task, its criteria, how much of
// what, its points, a switch, and up to two lists of rewards.
//
//     0|2~-1~0~-1~-1~-1~-1~0~13~1~0|0|5~0~0~|10|False|4#1#-1#500      five wins against wildcards, for 500 cash
//
// Which number is which criterion depends on the kind: see TaskRules.
#pragma once

#include "engine/base/Result.h"
#include "items/RewardItem.h"
#include "modes/quests/eQuestTaskTypes.h"

#include <array>

class Fields;

struct TaskDefinition
{
    eQuestTaskTypes m_eTaskType = eQuestTaskTypes::FIGHT_WIN_FIGHT_TYPE;
    std::array<int, 11> m_EnumParams{0, 0, 0, 0, -1, -1, -1, 0, 13, 0, 0};
    float m_floatParam1 = 0.0f;
    std::array<int, 3> m_intParams{};
    std::string m_strParam1;
    int m_RwdPoints = 0; // for each completion, where a quest counts points
    bool m_BoolParam1 = false;
    std::vector<RewardItem> m_BasicRwds;
    std::vector<RewardItem> m_BonusRwds; // with the season's pass
    int m_Version = 0;                   // another one is another task; only collections keep to it
    std::string m_info_Key;              // of a text of its own that helps

    /// The player's level from which on the task counts.
    int LevelNeeded() const { return m_EnumParams[9]; }
    /// The key of a text that helps; empty where none is needed.
    std::string InfoKey() const;

    static Result<TaskDefinition> Read(const std::string& text);
    /// For tables that have each by its name.
    void Describe(Fields& f);
};

/// "4#1#-1#500~7#1#0#1"
std::vector<RewardItem> ReadRewards(const std::string& text);
