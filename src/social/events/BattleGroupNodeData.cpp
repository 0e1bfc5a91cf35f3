/*
 * Keeps the members' scores at one node and who is fighting there, and reconciles copies of this
 * record. A fight adds points through UpdateUserContribution, whereas Merge takes the higher
 * score, so merging the same scores twice changes nothing. One Pack method per type both reads and
 * writes its fields; LoadNodeData runs it on a fresh node and then adjusts the status.
 */
#include "social/events/BattleGroupNodeData.h"

#include "backend/client/PastMoment.h"
#include "core/data/PackedText.h"
#include "game/GameManager.h"

#include <algorithm>

static constexpr size_t mostMembers = 50;

bool BattleGroupNodeData::IsTaken() const
{
    // a start in the future is wrong, so the entry is ignored
    const bool isKnown = PastMoment(activeUserStartTime).IfKnown() > 0;
    // The end itself is excluded: with an end of 1766640270, the node is free again at that very
    // second.
    return !IsCompleted() && !activeUserName.empty() && isKnown && GameManager::TimeInSeconds() < activeUserEndTime;
}

int BattleGroupNodeData::TotalScore() const
{
    // Two scores of 2,000,000,000 would overflow an int, so the sum is 64 bits wide and capped at
    // 2,147,483,647.
    int64_t total = 0;
    for (const PlayerContribution_BG& each : userContributionList) total += each.score;
    return static_cast<int>(std::min<int64_t>(total, std::numeric_limits<int>::max()));
}

const PlayerContribution_BG* BattleGroupNodeData::ResultOf(const std::string& userName) const
{
    const auto found = std::ranges::find(userContributionList, userName, &PlayerContribution_BG::userName);
    // The pointer leads into the vector, so adding a member may invalidate it.
    return found == userContributionList.end() ? nullptr : &*found;
}

void BattleGroupNodeData::UpdateUserContribution(const std::string& userName, const std::string& name, int points,
                                                 eStatus status)
{
    auto found = std::ranges::find(userContributionList, userName, &PlayerContribution_BG::userName);
    if (found == userContributionList.end())
        found = userContributionList.insert(found, {.userName = userName, .name = name});
    // Points are added to the earlier ones: 120 and then 30 give 150. A repeated call for the same
    // fight would count it twice.
    found->score += points;
    Status = std::max(Status, status);
}

void BattleGroupNodeData::UpdateActiveuserDetails(const std::string& userName, int64_t start, int64_t end)
{
    activeUserName = userName;
    activeUserStartTime = start;
    activeUserEndTime = end;
}

void BattleGroupNodeData::Limit(int most)
{
    for (PlayerContribution_BG& each : userContributionList) each.score = std::min(each.score, most);
}

void BattleGroupNodeData::Merge(const BattleGroupNodeData& other)
{
    for (const PlayerContribution_BG& told : other.userContributionList) {
        // Both records hold running totals, so adding them would count damage twice. An own 120
        // stays against a told 90 and becomes 150 against a told 150.
        const auto own = std::ranges::find(userContributionList, told.userName, &PlayerContribution_BG::userName);
        if (own != userContributionList.end())
            own->score = std::max(own->score, told.score);
        else if (userContributionList.size() < mostMembers)
            userContributionList.push_back(told);
    }
    Status = std::max(Status, other.Status);
    // An empty name in the other record also clears the entry here.
    UpdateActiveuserDetails(other.activeUserName, other.activeUserStartTime, other.activeUserEndTime);
}

// --- The saved text, for example "2:ann:1766640000:1766640270:ann#120#Ann#:"

void PlayerContribution_BG::Pack(PackedText& f)
{
    f(userName);
    f(score, 0);
    f(name);
    f.SkipField();
}

std::string PlayerContribution_BG::Pack() const { return PackedText::Write("#", *this); }
void PlayerContribution_BG::Load(const std::string& text)
{
    PackedText::Read(text, "#", *this);
    score = std::max(score, 0);
}

void BattleGroupNodeData::Pack(PackedText& f)
{
    f(Status, eStatus::LOCKED);
    f(activeUserName);
    f(activeUserStartTime, -1);
    f(activeUserEndTime, -1);
    // Each part is appended, so reading expects an empty list. Empty parts don't become members.
    const auto load = [this](const std::string& text) {
        if (!text.empty()) userContributionList.emplace_back().Load(text);
    };
    if (f.IsReading())
        while (f.HasMore() && userContributionList.size() < mostMembers) f.Part([] { return std::string(); }, load);
    else
        for (const PlayerContribution_BG& each : userContributionList) f.Part([&] { return each.Pack(); }, load);
    f.SkipField();
}

std::string BattleGroupNodeData::PackNodeData() const { return PackedText::Write(":", *this); }
BattleGroupNodeData BattleGroupNodeData::LoadNodeData(const std::string& text)
{
    BattleGroupNodeData node;
    if (!text.empty()) PackedText::Read(text, ":", node);
    // Even an empty text gives an unlocked node without scores, not the default LOCKED.
    if (node.Status != eStatus::COMPLETED && node.Status != eStatus::ACTIVE) node.Status = eStatus::UNLOCKED;
    return node;
}
