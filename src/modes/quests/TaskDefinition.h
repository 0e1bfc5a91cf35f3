// What a task asks for, and its rewards. Tables store it as a text: the type of task, its criteria, the amounts, the
// points, a flag, and up to two lists of rewards.
//
//     0|2~-1~0~-1~-1~-1~-1~0~13~1~0|0|5~0~0~|10|False|4#1#-1#500
//
// This task asks for five wins against wrestlers of the class Wildcard, and pays 500 cash. What the numbers of the
// criteria and the flag (here False) mean depends on the type: see TaskRules.
#pragma once

#include "engine/base/Result.h"
#include "items/RewardItem.h"
#include "roster/kinds/eQuestTaskTypes.h"

#include <array>

class Fields;

struct TaskDefinition
{
    eQuestTaskTypes m_eTaskType = eQuestTaskTypes::FIGHT_WIN_FIGHT_TYPE;
    std::array<int, 11> m_EnumParams{0, 0, 0, 0, -1, -1, -1, 0, 13, 0, 0};
    float m_floatParam1 = 0.0f;
    std::array<int, 3> m_intParams{};
    std::string m_strParam1;
    int m_RwdPoints = 0; // points for each completion, in quests that count points
    bool m_BoolParam1 = false;
    std::vector<RewardItem> m_BasicRwds;
    std::vector<RewardItem> m_BonusRwds; // additional rewards for players with the season pass
    // the task's version; progress that was made in another version doesn't count. Only the tasks of triumphs use this
    int m_Version = 0;
    std::string m_info_Key; // key of a help text that only this task has

    /// The player's level from which on the task counts.
    int LevelNeeded() const { return m_EnumParams[9]; }
    /// Returns the key of the help text for the task; empty if there is none.
    std::string InfoKey() const;

    static Result<TaskDefinition> Read(const std::string& text);
    /// Lists the task's values by name, for tables that store tasks as records.
    void Describe(Fields& f);
};

/// Reads a list of rewards, such as "4#1#-1#500~7#1#0#1".
std::vector<RewardItem> ReadRewards(const std::string& text);
