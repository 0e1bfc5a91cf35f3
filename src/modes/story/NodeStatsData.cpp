#include "modes/story/NodeStatsData.h"

#include "engine/data/Text.h"

#include <numeric>

double NodeStatsData::TotalContribution() const
{
    return std::accumulate(userContribution.begin(), userContribution.end(), 0.0,
                           [](double sum, const auto& entry) { return sum + entry.second; });
}

double NodeStatsData::GetContribution(const std::string& user) const
{
    const auto known = userContribution.find(user);
    return known == userContribution.end() ? 0.0 : known->second;
}

bool NodeStatsData::AddContributiuon(const std::string& user, double score)
{
    if (!(score > 0.0)) return false;
    const bool isMore = score > GetContribution(user);
    userContribution[user] = score;
    return isMore;
}

bool NodeStatsData::IsLatest(const NodeStatsData* others) const
{
    return !others || oppnHealth > others->oppnHealth || attempts > others->attempts ||
           TotalContribution() > others->TotalContribution() || Contributers() > others->Contributers();
}

// --- The saved text, for example "Ann:5,Ben:2.5,`3^120.5^Ann^"

static constexpr const char* listEnd = "`";

std::string NodeStatsData::Pack() const
{
    std::string text;
    for (const auto& [user, score] : userContribution) text += user + ":" + Text::Exact(score) + ",";
    return text + listEnd + std::to_string(attempts) + "^" + Text::Exact(oppnHealth) + "^" + username + "^";
}

bool NodeStatsData::Load(const std::string& text)
{
    const std::vector<std::string> halves = Text::Split(text, listEnd);
    if (halves.size() < 2) return text.empty();
    NodeStatsData read;
    for (const std::string& entry : Text::SplitWithoutEmpty(halves[0], ",")) {
        const std::vector<std::string> parts = Text::Split(entry, ":");
        const auto score = parts.size() < 2 ? std::nullopt : Text::ToDouble(parts[1]);
        if (!score) return false;
        read.AddContributiuon(parts[0], *score);
    }
    const std::vector<std::string> values = Text::Split(halves[1], "^");
    const auto tries = Text::ToInt(values[0]);
    const auto health = values.size() > 1 ? Text::ToDouble(values[1]) : std::nullopt;
    if (!tries || !health) return false;
    read.attempts = *tries;
    read.oppnHealth = *health;
    if (values.size() > 2) read.username = values[2];
    *this = std::move(read);
    return true;
}
