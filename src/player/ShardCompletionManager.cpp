/*
 * Tops up a started loot case to its full number of shards and counts how often this was done per
 * type. Initialize sets the limit and the starting count; LoadData then replaces the count with
 * the saved one and completes cases at once, so the limit has to be known and the loot cases
 * filled before it.
 */
#include "player/ShardCompletionManager.h"

#include "core/helpers/Utility.h"
#include "items/tables/ItemTables.h"
#include "player/inventory/LootCases.h"
#include "services/remotedata/PluginsManager.h"

static constexpr const char* behindEntry = "%&";

void ShardCompletionManager::Initialize()
{
    m_ShardCompletionInfo = {{GachaType::VERSUS_SHARDS, 0}};
    m_MaxShardCompletionCount = PluginsManager::GetVariableValue<int>("MAX_SHARD_FILL_COUNT");
}

bool ShardCompletionManager::CheckIfShardsFillMaxIterationsDone(GachaType type) const
{
    // A type without an entry isn't done, but CompleteShardsForLootCase turns it away separately.
    // With a maximum of 0, a known type is done from the start.
    auto done = m_ShardCompletionInfo.find(type);
    return done != m_ShardCompletionInfo.end() && done->second >= m_MaxShardCompletionCount;
}

void ShardCompletionManager::CompleteShardsForLootCase(GachaType type, LootCases& cases)
{
    const Gacha* gacha = ItemTables::Current().GetGacha(type);
    if (!gacha || gacha->m_MaxShardLimit < 1 || !m_ShardCompletionInfo.contains(type) ||
        CheckIfShardsFillMaxIterationsDone(type))
        return;
    // With 100 shards per case, 230 shards leave 30 begun, so 70 are added; 300 leave none, and no
    // completion is used up.
    int begun = cases.GetGachaShards(type) % gacha->m_MaxShardLimit;
    if (begun == 0) return;
    cases.AddGachaShards(type, gacha->m_MaxShardLimit - begun);
    ++m_ShardCompletionInfo[type];
}

std::string ShardCompletionManager::Pack() const
{
    std::string packed;
    for (const auto& [type, count] : m_ShardCompletionInfo)
        packed += Text::Format("{0}_{1}{2}", static_cast<int>(type), count, behindEntry);
    return packed;
}

bool ShardCompletionManager::LoadData(const std::string& text, LootCases& cases)
{
    bool isSound = true;
    for (const std::string& entry : Text::SplitWithoutEmpty(Text::Trim(text), behindEntry)) {
        std::vector<std::string> parts = Text::Split(entry, "_");
        parts.resize(2);
        std::optional<int> count = Text::ToInt(Text::Trim(parts[1]));
        isSound &= count.has_value();
        if (parts[1].empty()) continue;
        GachaType type = Utility::ParseEnum(GachaType::VERSUS_SHARDS, Text::Trim(parts[0]));
        // Must precede the completion, which checks this count and increases it.
        m_ShardCompletionInfo[type] = count.value_or(0);
        CompleteShardsForLootCase(type, cases);
    }
    return isSound;
}
