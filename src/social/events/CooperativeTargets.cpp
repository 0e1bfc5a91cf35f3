/*
 * Merges what members know about their common opponents, and turns it into text and back. News
 * runs downwards: the JSON text is split by target, then by member, and ends in UpdatePlayerList,
 * whose answer "something is new" travels back up. Merging keeps the higher status and score, so
 * texts may arrive late, twice or in another order without undoing progress. Only ResetAllBut can
 * lower a status here.
 */
#include "social/events/CooperativeTargets.h"

#include "core/data/PackedText.h"
#include "engine/data/Text.h"
#include "social/alliance/MemberNames.h"

#include <algorithm>

static constexpr size_t mostPlayers = 50;

// --- One target

int CooperativeTarget::Score() const
{
    // Summed in 64 bits and capped at the end: two scores of 1500000000 give 2147483647 instead of
    // overflowing.
    int64_t total = 0;
    for (const PlayerContribution& each : playerList) total += each.score;
    return static_cast<int>(std::min<int64_t>(total, std::numeric_limits<int>::max()));
}

// If there is a condition, the score alone decides: the target can be achieved while its opponent
// still stands, or beaten without being achieved.
bool CooperativeTarget::IsAchieved() const
{
    return condition.operation == RwdCondition::eOperator::none ? IsCompleted() : condition.IsEligible(Score());
}

const PlayerContribution* CooperativeTarget::ContributionOf(const std::string& userName) const
{
    const auto found = std::ranges::find(playerList, userName, &PlayerContribution::userName);
    return found == playerList.end() ? nullptr : &*found;
}

// An older or repeated report changes nothing: 90 told against a known 120 leaves 120 and returns
// false. A new member is news even with a score of 0. Once 50 members are listed, only they can
// still raise their scores.
bool CooperativeTarget::UpdatePlayerList(const PlayerContribution& told)
{
    const bool isNew = !ContributionOf(told.userName);
    if (told.userName.empty() || (isNew && playerList.size() >= mostPlayers)) return false;
    if (isNew) return playerList.push_back(told), true;
    PlayerContribution& own = *std::ranges::find(playerList, told.userName, &PlayerContribution::userName);
    const bool hasMore = told.score > own.score || (told.bUGEDefeated && !own.bUGEDefeated);
    own.score = std::max(own.score, told.score);
    own.bUGEDefeated |= told.bUGEDefeated;
    if (own.country.empty()) own.country = told.country;
    return hasMore;
}

// The kept member's score survives, but not their win. The status becomes started if that member
// was listed, otherwise none.
void CooperativeTarget::ResetAllBut(const std::string& userName)
{
    std::erase_if(playerList, [&](const PlayerContribution& each) { return each.userName != userName; });
    for (PlayerContribution& own : playerList) own.bUGEDefeated = false;
    Status = playerList.empty() ? eStatus::none : eStatus::started;
}

void PlayerContribution::Pack(PackedText& f)
{
    f(userName);
    f(score, 0);
    f(name);
    f(country);
    f.Flag(bUGEDefeated);
    f.SkipField();
}

std::string PlayerContribution::Pack() const { return PackedText::Write("#", *this); }
void PlayerContribution::Load(const std::string& text)
{
    PackedText::Read(text, "#", *this);
    score = std::max(score, 0);
}

/// Returns a text such as "3;0;120;ann#120#Ann#de#0#$": the node, status and score, and the members' contributions.
std::string CooperativeTarget::PackCommonData() const
{
    return Text::Format("{0};{1};{2};{3}", FightIndex, static_cast<int>(Status), Score(),
                        PackedText::List("$", playerList));
}

bool CooperativeTarget::LoadCommonData(const std::string& text)
{
    // number of fields before the list of members; the rest of the text is that list, even if a member's name contains
    // ";"
    constexpr size_t beforeMembers = 3;
    // Only the status and the list are taken over. The node in parts[0] and the score in parts[2]
    // are ignored, as Score() follows from the merged list.
    const std::vector<std::string> parts = Text::Split(text, ";");
    if (parts.size() <= beforeMembers) return false;
    // An unreadable status becomes -1, which can't lower the known one; a number above 1 counts as
    // completed.
    const int known = std::clamp(Text::ToInt(parts[1]).value_or(-1), -1, static_cast<int>(eStatus::completed));
    bool isNew = static_cast<eStatus>(known) > Status;
    Status = std::max(Status, static_cast<eStatus>(known));
    for (const std::string& member : Text::SplitWithoutEmpty(PackedText::Rest(text, ";", beforeMembers), "$")) {
        PlayerContribution told;
        told.Load(member);
        isNew |= UpdatePlayerList(told);
    }
    return isNew;
}

// --- All targets

const CooperativeTarget* CooperativeTargets::CurrentTarget() const
{
    const auto found =
        std::ranges::find_if(targets, [](const CooperativeTarget& target) { return !target.IsCompleted(); });
    return found == targets.end() ? nullptr : &*found;
}

const CooperativeTarget* CooperativeTargets::GetTargetByFightIndex(int fight) const
{
    const auto found = std::ranges::find(targets, fight, &CooperativeTarget::FightIndex);
    return found == targets.end() ? nullptr : &*found;
}

CooperativeTarget* CooperativeTargets::GetTargetByFightIndex(int fight)
{
    return const_cast<CooperativeTarget*>(std::as_const(*this).GetTargetByFightIndex(fight));
}

// Adds up each member over the targets: 120 at one node and 80 at another give 200. Name and
// country come from the first target that lists the member.
std::vector<CoopPlayerStats> CooperativeTargets::GetTotalPlayerList() const
{
    std::vector<CoopPlayerStats> all;
    for (const CooperativeTarget& target : targets)
        for (const PlayerContribution& each : target.playerList) {
            auto player = std::ranges::find(all, each.userName, &CoopPlayerStats::userName);
            if (player == all.end())
                player = all.insert(player, {.userName = each.userName, .name = each.name, .country = each.country});
            player->totalScore += each.score;
            player->ugeDefeats += each.bUGEDefeated;
        }
    return all;
}

std::string CooperativeTargets::NameOf(const std::string& userName) const
{
    std::vector<std::string> names;
    for (const CoopPlayerStats& each : GetTotalPlayerList()) names.push_back(each.userName);
    return MemberNames::NameAmong(names, userName);
}

std::string CooperativeTargets::PackCommonData() const
{
    Json data = Json::Object();
    for (const CooperativeTarget& target : targets)
        data.Set(std::to_string(target.FightIndex), target.PackCommonData());
    return data.Write();
}

bool CooperativeTargets::LoadCommonData(const std::string& text)
{
    const Json data = Json::Parse(text).ValueOr(Json());
    bool isNew = false;
    // With || instead of |=, the targets after the first news would stay unmerged. Nodes in the
    // text that match no target are ignored.
    for (CooperativeTarget& target : targets)
        isNew |= target.LoadCommonData(data[std::to_string(target.FightIndex)].Text());
    return isNew;
}
