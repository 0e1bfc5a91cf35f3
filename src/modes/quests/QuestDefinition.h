// The tasks of a quest. Tables and leagues have it as a text whose parts stand between "<Q>": an id, the tasks with
// "<T>" between them, whether they are steps of one, and how many seconds lie between the days on which they open.
#pragma once

#include "modes/quests/TaskDefinition.h"

struct QuestDefinition
{
    std::string m_strQuestID; // saves know it by that
    std::vector<TaskDefinition> m_QuestTaskDefn;
    bool m_IsProgressive = false; // all ask for the same, each for more of it
    int64_t m_TaskUnlockDuration = 86400;

    static Result<QuestDefinition> Read(const std::string& text);
    /// From a data file: {"m_questData": "..."}.
    static Result<QuestDefinition> Load(const std::string& path);
};
