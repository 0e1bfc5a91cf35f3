/*
 * Builds the table of habits by copying the packaged asset and then letting a remote JSON file
 * replace its rows. The replacement is all or nothing: one bad row rejects the remote file, the
 * packaged rows stay and the reason is logged. Lookups search the resulting rows and fall back
 * twice, so a caller gets a row even from an empty table.
 */
#include "fight/ai/OpponentBalanceManager.h"

#include "core/helpers/StringIdentifier.h"
#include "engine/base/Fields.h"
#include "engine/data/JsonRecords.h"
#include "services/logging/GameLog.h"
#include "services/remotedata/PluginsManager.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace {

constexpr size_t mostBytes = 1 << 20;
constexpr float longestSeconds = 600.0f;

/// The outermost object of the remote file with the balance table.
struct Wrapper
{
    std::vector<OpponentBalanceInfo> m_OppBalInfoList;
    void Describe(Fields& f) { MEMBERS(f, m_OppBalInfoList); }
};

/// Whether all numbers are valid; no habit can be below 0.
bool HasSoundNumbers(OpponentBalanceInfo row)
{
    // Goes through the type's field list instead of naming each number, so a float added to that
    // list is checked too.
    const FieldType& type = FieldTypeOf<OpponentBalanceInfo>();
    return std::ranges::all_of(type.record().All(), [&](const Field& field) {
        if (field.type->kind != FieldKind::Float) return true;
        const float value = *static_cast<const float*>(field.In(&row));
        return std::isfinite(value) && value >= 0.0f && value <= longestSeconds;
    });
}

/// Describes the first error; empty if there is none.
std::string WhatIsWrong(const std::vector<OpponentBalanceInfo>& rows)
{
    std::set<eAiBalanceInfo> keys;
    for (const OpponentBalanceInfo& row : rows) {
        if (row.m_key <= eAiBalanceInfo::NONE || row.m_key >= eAiBalanceInfo::MAX) return "a row has no behaviour";
        // A lookup returns the first match, so the second of two rows with the same key would be
        // ignored.
        if (!keys.insert(row.m_key).second) return EnumText(row.m_key) + " is there twice";
        if (!HasSoundNumbers(row)) return EnumText(row.m_key) + " has a number that can't be";
    }
    // An empty list has to count as an error, or it would replace the packaged rows with nothing.
    return rows.empty() ? "it has no rows" : "";
}

}

OpponentBalanceManager OpponentBalanceManager::Current()
{
    DataAsset::Register<OpponentBalanceManager>();
    const auto packaged = Resources::Load<OpponentBalanceManager>(StringIdentifier::SO_PATH_AI_CONFIG_BEHAVOIUR);
    // A copy, so that Load() changes only this table and not the loaded asset.
    OpponentBalanceManager table = packaged ? *packaged : OpponentBalanceManager();
    table.Load();
    return table;
}

void OpponentBalanceManager::Load()
{
    const std::string file = StringIdentifier::CDN_PATH_AI_BALANCE_INFO;
    const std::string text = PluginsManager::GetFileData(file);
    // No text isn't treated as an error: the packaged rows stay, and nothing is logged.
    if (text.empty()) return;
    const Result<Wrapper> remote = ParseRecord<Wrapper>(text, KeyMatch::Exact, {.bytes = mostBytes});
    const std::string wrong = remote ? WhatIsWrong(remote->m_OppBalInfoList) : remote.Error();
    if (wrong.empty())
        m_OppBalInfoList = remote->m_OppBalInfoList;
    else
        GameLog::Error("The packaged balance table stays, for " + file + " can't be used: " + wrong);
}

OpponentBalanceInfo OpponentBalanceManager::GetBalanceInfo(eAiBalanceInfo key) const
{
    for (eAiBalanceInfo each : {key, eAiBalanceInfo::B1_Normal}) {
        auto row = std::ranges::find(m_OppBalInfoList, each, &OpponentBalanceInfo::m_key);
        if (row != m_OppBalInfoList.end()) return *row;
    }
    // Without even a normal row, the caller gets a default one: its key is NONE and its chances
    // and times are 0.
    return {};
}

void OpponentBalanceManager::Describe(Fields& f) { MEMBERS(f, m_OppBalInfoList); }
