// The tasks of a quest. Tables and leagues store it as a text whose parts are separated by "<Q>": an id, the tasks
// (separated by "<T>"), whether the tasks are steps of a single one, and the seconds between the times when they open.
#pragma once

#include "modes/quests/TaskDefinition.h"

struct QuestDefinition
{
    std::string m_strQuestID; // the quest's id in saves
    std::vector<TaskDefinition> m_QuestTaskDefn;
    bool m_IsProgressive = false; // whether all tasks ask for the same thing, each for more of it
    int64_t m_TaskUnlockDuration = 86400;

    static Result<QuestDefinition> Read(const std::string& text);
    /// Reads the tasks from a data file: {"m_questData": "..."}.
    static Result<QuestDefinition> Load(const std::string& path);
};
