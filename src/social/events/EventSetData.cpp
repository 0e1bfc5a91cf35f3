/*
 * Carries one set from preparation to its result. Groups are added first, as their order decides
 * the price; Activate then starts the clock, and End turns the groups' percentages into the
 * performance that Scoring keeps. Status and clock both count: a set whose time is up isn't
 * running, even if its status is still below EXPIRED.
 */
#include "social/events/EventSetData.h"

#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"
#include "engine/base/Rounding.h"
#include "fight/episodes/BattleGroupEpisodeData.h"
#include "game/GameManager.h"

#include <algorithm>

int64_t EventSetData::TimeRemaining() const
{
    return std::max<int64_t>(0, m_EndTimeStamp - GameManager::TimeInSeconds());
}

bool EventSetData::IsRunning() const
{
    return HasBegun() && m_Status < eEventSetStatus::EXPIRED && TimeRemaining() > 0;
}

int EventSetData::PercentageTaken() const
{
    float sum = 0.0f;
    for (const BattleGroupData& group : m_BattleGroupList) sum += group.PercentageCompletion;
    // A plain average, whatever the maps are worth: 100, 50 and 25 percent give 58. The divisor of
    // at least 1 makes a set without groups give 0.
    return RoundDown(sum / static_cast<float>(std::max<size_t>(m_BattleGroupList.size(), 1)));
}

// --- Preparing the set

void EventSetData::AddBattleGroup(int map, const BattleGroupEpisodeData& episode)
{
    BattleGroupData& group = m_BattleGroupList.emplace_back();
    group.id = static_cast<int>(m_BattleGroupList.size()) - 1;
    group.setId = id;
    group.m_mapIndex = map;
    group.CompletionPoints = static_cast<double>(episode.m_battleGroupCompletionPoint);
}

AllianceWallet::Price EventSetData::GetCosting() const
{
    AllianceWallet::Price total;
    for (const BattleGroupData& group : m_BattleGroupList)
        for (const auto& [currency, amount] : GetCosting(group)) total[currency] += amount;
    return total;
}

// The price depends on how many groups with a lower id have the same map. For the maps 2, 5, 2 the
// third group is priced with one taken before it, the others with none.
AllianceWallet::Price EventSetData::GetCosting(const BattleGroupData& group) const
{
    const auto isBefore = [&](const BattleGroupData& other) {
        return other.id < group.id && other.m_mapIndex == group.m_mapIndex;
    };
    const auto taken = static_cast<int>(std::ranges::count_if(m_BattleGroupList, isBefore));
    return BattleGroupsCosting::Load().GetCost(group.m_mapIndex, taken);
}

// With a usual 60 minutes and 1500 seconds left in the event, the result is 1500. It is negative
// once the event is over.
int64_t EventSetData::Duration(int64_t eventEnd)
{
    constexpr int64_t minute = 60;
    const int64_t usual = minute * GameVariables::Instance().m_AllianceBGConstants.EventSetDurationInMinutes;
    return std::min(usual, eventEnd - GameManager::TimeInSeconds());
}

void EventSetData::Activate(int64_t eventEnd)
{
    m_Status = eEventSetStatus::INITIALIZED;
    m_StartTimeStamp = GameManager::TimeInSeconds();
    m_EndTimeStamp = m_StartTimeStamp + Duration(eventEnd);
}

void EventSetData::End()
{
    Scoring.OnEventSetCompleted(m_BattleGroupList);
    for (BattleGroupData& group : m_BattleGroupList)
        if (group.Status > eBattleGroupStatus::NONE) group.Status = eBattleGroupStatus::REWARDED;
    m_Status = eEventSetStatus::EXPIRED;
}

// --- The saved text: "1^1766640000^1766643600^2^<scoring>^<items>^<group>^<group>^"

void EventSetData::Pack(PackedText& f)
{
    constexpr size_t mostGroups = 10;
    f(m_Status, eEventSetStatus::NONE);
    f(m_StartTimeStamp, 0);
    f(m_EndTimeStamp, 0);
    f(id, 0);
    f.Part([&] { return Scoring.Pack(id); }, [&](const std::string& text) { Scoring.Load(text); });
    f.Part([&] { return ItemsUsage.Pack(); }, [&](const std::string& text) { ItemsUsage.Load(text); });
    const auto load = [this](const std::string& text) {
        if (!text.empty()) m_BattleGroupList.emplace_back().Load(text);
    };
    // The groups have no count in the text, so they must come last: reading goes on while there is
    // more, up to 10 groups. They are appended, so reading needs a set without groups, as
    // LoadEventSet provides.
    if (f.IsReading())
        while (f.HasMore() && m_BattleGroupList.size() < mostGroups) f.Part([] { return std::string(); }, load);
    else
        for (const BattleGroupData& group : m_BattleGroupList) f.Part([&] { return group.Pack(); }, load);
    f.SkipField();
}

std::string EventSetData::PackEventSet() const { return PackedText::Write("^", *this); }
EventSetData EventSetData::LoadEventSet(const std::string& text)
{
    EventSetData set;
    PackedText::Read(text, "^", set);
    return set;
}
