#include "modes/quests/QuestDefinition.h"

#include "core/data/iCDNEngineJSON.h"
#include "engine/data/Text.h"

Result<QuestDefinition> QuestDefinition::Read(const std::string& text)
{
    std::vector<std::string> parts = Text::Split(Text::Trim(text), "<Q>");
    parts.resize(4);
    QuestDefinition quest;
    quest.m_strQuestID = Text::Trim(parts[0]);
    for (const std::string& entry : Text::SplitWithoutEmpty(parts[1], "<T>")) {
        Result<TaskDefinition> task = TaskDefinition::Read(entry);
        if (!task) return task.Why();
        quest.m_QuestTaskDefn.push_back(std::move(*task));
    }
    if (quest.m_strQuestID.empty() || quest.m_QuestTaskDefn.empty()) return Failure{"a quest without tasks: " + text};
    quest.m_IsProgressive = Text::Trim(parts[2]) == "1";
    quest.m_TaskUnlockDuration = Text::ToInt64(parts[3]).value_or(quest.m_TaskUnlockDuration);
    return quest;
}

namespace {

struct QuestDataWrapper
{
    std::string m_questData;
    void Describe(Fields& f) { MEMBERS(f, m_questData); }
};

}

Result<QuestDefinition> QuestDefinition::Load(const std::string& path)
{
    QuestDataWrapper file;
    if (!iCDNEngineJSON().GetObject(path, file)) return Failure{"there is no quest " + path};
    return Read(file.m_questData);
}
