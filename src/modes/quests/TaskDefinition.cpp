#include "modes/quests/TaskDefinition.h"

#include "core/helpers/Utility.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"

#include <algorithm>
#include <span>

std::vector<RewardItem> ReadRewards(const std::string& text)
{
    std::vector<RewardItem> rewards;
    for (const std::string& entry : Text::SplitWithoutEmpty(text, "~")) {
        std::vector<std::string> parts = Text::Split(entry, "#");
        parts.resize(4);
        auto number = [&](size_t part) { return Text::ToInt(parts[part]).value_or(0); };
        RewardItem item(static_cast<eItemCategory>(number(0)), number(1), number(2), number(3));
        if (item.m_ItemCategory != eItemCategory::NONE && item.m_quantity > 0) rewards.push_back(item);
    }
    return rewards;
}

void TaskDefinition::Describe(Fields& f)
{
    f("m_eTaskType", m_eTaskType);
    for (size_t i = 0; i < m_EnumParams.size(); ++i) f("m_EnumParam" + std::to_string(i + 1), m_EnumParams[i]);
    f("m_floatParam1", m_floatParam1);
    for (size_t i = 0; i < m_intParams.size(); ++i) f("m_intParam" + std::to_string(i + 1), m_intParams[i]);
    MEMBERS(f, m_strParam1, m_RwdPoints, m_BoolParam1, m_BasicRwds, m_BonusRwds, m_Version, m_info_Key);
}

/// Reads numbers; empty parts leave their value unchanged. Returns false if a part is no number.
static bool ReadNumbers(std::span<const std::string> parts, std::span<int> into)
{
    for (size_t i = 0; i < std::min(parts.size(), into.size()); ++i) {
        const std::string part = Text::Trim(parts[i]);
        const std::optional<int> number = part.empty() ? into[i] : Text::ToInt(part);
        if (!number) return false;
        into[i] = *number;
    }
    return true;
}

Result<TaskDefinition> TaskDefinition::Read(const std::string& text)
{
    std::vector<std::string> parts = Text::Split(text, "|");
    constexpr size_t most = 8;
    parts.resize(most);
    const std::vector<std::string> amounts = Text::Split(parts[3], "~");
    int type = 0;
    float number = 0.0f;
    TaskDefinition task;
    bool isSound = ReadNumbers({parts.data(), 1}, {&type, 1}) &&
                   ReadNumbers(Text::Split(parts[1], "~"), task.m_EnumParams) &&
                   ReadNumbers(amounts, task.m_intParams) && ReadNumbers({&parts[4], 1}, {&task.m_RwdPoints, 1});
    if (std::string value = Text::Trim(parts[2]); !value.empty()) {
        isSound &= Text::ToFloat(value).has_value();
        number = Text::ToFloat(value).value_or(0.0f);
    }
    if (!isSound || Text::Trim(parts[0]).empty() || type < 0 || type >= static_cast<int>(eQuestTaskTypes::MAX))
        return Failure{"a task makes no sense: " + text};
    task.m_eTaskType = static_cast<eQuestTaskTypes>(type);
    task.m_floatParam1 = number;
    if (amounts.size() > 3) task.m_strParam1 = Text::Trim(amounts[3]);
    task.m_BoolParam1 = Utility::ParseStrToBool(parts[5], false);
    task.m_BasicRwds = ReadRewards(parts[6]);
    task.m_BonusRwds = ReadRewards(parts[7]);
    return task;
}
