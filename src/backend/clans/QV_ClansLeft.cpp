#include "backend/clans/QV_ClansLeft.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/ClanTitle.h"
#include "backend/client/PastMoment.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"

#include <algorithm>

const std::string& QV_ClansLeft::KeyOf(const std::string& clan_id, const std::string& name)
{
    return ClanTitle::IsOfStrangers(name) ? name : clan_id;
}

void QV_ClansLeft::Add(const std::string& clan_id, int64_t timestamp)
{
    if (!clan_id.empty() && timestamp > ClanLeftTimestamp(clan_id)) clansData[clan_id] = timestamp;
}

void QV_ClansLeft::Load(const std::string& data)
{
    const Json stored = Json::Parse(data).ValueOr(Json::Object());
    for (const auto& [clan_id, time] : stored.AllMembers())
        Add(clan_id, PastMoment(Text::ToInt64(time.Text()).value_or(0)).IfKnown());
}

void QV_ClansLeft::Update() const
{
    constexpr size_t most = 5;
    std::vector<std::pair<std::string, int64_t>> latest(clansData.begin(), clansData.end());
    std::ranges::stable_sort(latest, std::ranges::greater(), &std::pair<std::string, int64_t>::second);
    if (latest.size() > most) latest.resize(most);
    Json stored = Json::Object();
    for (const auto& [clan_id, time] : latest) stored.Set(clan_id, std::to_string(time));
    if (auto* backend = QV_AsyncMultiplayer::Instance())
        backend->UpdatePlayerSavedData({{SaveKey, stored.Write()}}, true, {});
}

int64_t QV_ClansLeft::LatestTimestamp() const
{
    int64_t latest = 0;
    for (const auto& [clan, time] : clansData)
        if (!ClanTitle::IsOfStrangers(clan)) latest = std::max(latest, ClanLeftTimestamp(clan));
    return latest;
}

int64_t QV_ClansLeft::ClanLeftTimestamp(const std::string& clan_id) const
{
    const auto left = clansData.find(clan_id);
    return left == clansData.end() ? 0 : PastMoment(left->second).IfKnown();
}
