#include "modes/events/EventBrackets.h"

#include "engine/data/Text.h"
#include "modes/events/EventReader.h"

#include <algorithm>

namespace {

/// Adds the conditions that decide for which players this part of an event's settings holds. Absent if the conditions
/// can't be read.
template <class Bracket> std::optional<Bracket> WithConditions(Bracket bracket, const Json& config)
{
    std::optional<std::vector<RwdCondition>> conditions = RwdCondition::ParseList(config["cond"].Text());
    if (!conditions) return std::nullopt;
    bracket.conditions = std::move(*conditions);
    return bracket;
}

template <class Number> void AddOnce(std::vector<Number>& list, Number number)
{
    if (std::ranges::find(list, number) == list.end()) list.push_back(number);
}

std::vector<std::string> TextsIn(const Json& list)
{
    std::vector<std::string> texts;
    for (const Json& item : list.AllItems())
        if (!item.Text().empty()) texts.push_back(item.Text());
    return texts;
}

}

std::optional<GroupConfig> GroupConfig::Read(const Json& config)
{
    return WithConditions(GroupConfig{.group_id = config["id"].Text(), .conditions = {}}, config);
}

std::optional<MinScoresConfig> MinScoresConfig::Read(const Json& config)
{
    EventReader read(config);
    MinScoresConfig scores;
    read.Number("minScoreForLB", scores.minScoreForLB);
    return read.Done() ? WithConditions(scores, config) : std::nullopt;
}

std::optional<VsThresholdData> VsThresholdData::Read(const Json& config)
{
    VsThresholdData data;
    for (const std::string& text : TextsIn(config["WinStreakThresholds_S"]))
        AddOnce(data.WinStreakThresholds_S, Text::ToInt(text).value_or(100000));
    for (const std::string& text : TextsIn(config["VsRatingThresholds_L"]))
        AddOnce(data.VsRatingThresholds_L, Utility::ParseStrToFloat(text, -1.0f));
    for (const std::string& text : TextsIn(config["AIConfig"])) {
        const std::vector<std::string> parts = Text::Split(text, "|");
        if (parts.size() < 2) continue; // without a difficulty
        data.AIBehaviourList.push_back(Utility::ParseEnum(eAiBalanceInfo::B1_Normal, parts[0]));
        data.AIDifficulty.push_back(Text::ToInt(parts[1]).value_or(0));
    }
    return WithConditions(std::move(data), config);
}

std::optional<MissionDataSet> MissionDataSet::Read(const Json& set)
{
    MissionDataSet mission{.missionData = set["missionData"].Text(), .group = {}};
    EventReader(set).AnyText("group", mission.group);
    return mission;
}
