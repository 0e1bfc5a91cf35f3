/*
 * Turns fights into points and finished sets into prestige. Begin takes over the numbers of the
 * set before, AddPointsOfNodes rebuilds the members' sums from the groups, and OnEventSetCompleted
 * works out the performance that the next set's Begin reads. Points follows from
 * UserPointsContribution, so both change together when nodes are counted or members are loaded.
 */
#include "social/events/EventSetScoring.h"

#include "engine/data/Text.h"
#include "social/alliance/MemberNames.h"
#include "social/events/BattleGroupData.h"

#include <algorithm>
#include <cmath>
#include <ranges>

/// Rounds to two decimals, halves to the nearest even digit.
static double Rounded(double value) { return std::nearbyint(value * 100.0) / 100.0; }

// The prestige of the set before wins over the given one unless it is 0. If that set had 4100 and
// a performance of 166.5, this one starts with 4100 and a differential of 166.5.
void EventSetScoring::Begin(const EventSetScoring* before, double prestige)
{
    Prestige = before && before->Prestige != 0.0 ? before->Prestige : prestige;
    PrestigeDifferential = before ? before->Performance : 0.0;
}

// The result is at least 1: an effective prestige of 4266.5 gives 2.13 against 2000, but 1 against
// 5000. A base of 0 or less would spoil the division, so it gives 1 too.
double EventSetScoring::GetDifficultyMultiplier(double baseDifficulty) const
{
    return baseDifficulty <= 0.0 ? 1.0 : Rounded(std::max(1.0, EffectivePrestige() / baseDifficulty));
}

double EventSetScoring::GetPoints(double diffMultiplier, double fightPoints)
{
    return Rounded(diffMultiplier * fightPoints);
}

static double SumOfAll(const std::map<std::string, double>& contributions)
{
    double sum = 0.0;
    for (const auto& [name, points] : contributions) sum += points;
    return Rounded(sum);
}

// Clearing first means that a repeated call doesn't count any fight twice.
void EventSetScoring::AddPointsOfNodes(const std::vector<BattleGroupData>& groups)
{
    UserPointsContribution.clear();
    for (const BattleGroupData& group : groups)
        for (const auto& [node, data] : group.userBattleGroupScore)
            for (const PlayerContribution_BG& each : data.userContributionList)
                UserPointsContribution[each.userName] += each.score;
    Points = SumOfAll(UserPointsContribution);
}

double EventSetScoring::PointsOf(const std::string& userName) const
{
    const auto found =
        UserPointsContribution.find(MemberNames::NameAmong(std::views::keys(UserPointsContribution), userName));
    return found == UserPointsContribution.end() ? 0.0 : found->second;
}

double EventSetScoring::PrestigeOf(double worth, bool isFinished)
{
    constexpr double unfinished = -0.667;
    return worth * (isFinished ? 1.0 : unfinished);
}

// A map that isn't whole costs prestige, however close it came: two groups worth 500 each, at 100
// and 99 percent, give 500 - 333.5 = 166.5.
void EventSetScoring::OnEventSetCompleted(const std::vector<BattleGroupData>& groups)
{
    constexpr double whole = 100.0;
    Performance = 0.0;
    for (const BattleGroupData& group : groups)
        Performance += PrestigeOf(group.CompletionPoints, group.PercentageCompletion >= whole);
    Performance = Rounded(Performance);
}

/// Returns a text such as "2,4100,166.5,320,0,ann:200#beth:120#,": the set's number, the alliance's prestige, its
/// performance in the set before, the sum of all points, its performance in this set, and each member's points. The
/// performance in a set counts like prestige in the next one.
std::string EventSetScoring::Pack(int set) const
{
    std::string members, text = std::to_string(set) + ",";
    for (const auto& [name, points] : UserPointsContribution) members += name + ":" + Text::Exact(points) + "#";
    for (const double number : {Prestige, PrestigeDifferential, Points, Performance}) text += Text::Exact(number) + ",";
    return text + members + ",";
}

void EventSetScoring::Load(const std::string& text)
{
    constexpr size_t most = 50; // most members in an alliance
    const std::vector<std::string> parts = Text::Split(text, ",");
    double* const numbers[] = {&Prestige, &PrestigeDifferential, &Points, &Performance};
    // The set's number in parts[0] is skipped. A number that is missing or unreadable keeps its
    // present value.
    for (size_t i = 0; i < std::size(numbers) && i + 1 < parts.size(); ++i)
        *numbers[i] = Text::ToDouble(parts[i + 1]).value_or(*numbers[i]);
    if (parts.size() <= std::size(numbers) + 1) return;
    for (const std::string& entry : Text::SplitWithoutEmpty(parts[std::size(numbers) + 1], "#")) {
        const std::vector<std::string> member = Text::Split(entry, ":");
        if (member.size() < 2 || UserPointsContribution.size() >= most) continue;
        double& points = UserPointsContribution[member[0]];
        // Merges with points that are known already: 180 read against 200 leaves 200, and
        // unreadable points count as 0.
        points = std::max(points, Text::ToDouble(member[1]).value_or(0.0));
    }
    // Replaces the sum read above, so that it agrees with the merged members: 200 and 120 give
    // 320.
    Points = SumOfAll(UserPointsContribution);
}
