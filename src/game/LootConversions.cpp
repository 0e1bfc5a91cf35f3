#include "game/LootConversions.h"

#include "engine/base/Rounding.h"
#include "engine/data/Texts.h"
#include "game/RemoteSwitches.h"
#include "items/tables/ItemTables.h"
#include "player/inbox/PlayerInbox.h"
#include "player/inventory/LootCases.h"
#include "services/analytics/Reports.h"
#include "ui/shared/PanelMenuItemObject.h"

static std::string KeyOf(GachaType type) { return "k_LOOT_" + EnumText(type); }
static std::string KeyOf(eGachaSharedKeysType kind) { return "k_SHARED_KEYS_" + EnumText(kind); }
static std::string NameOf(GachaType type)
{
    return PanelMenuItemObject::GetTitle(eItemCategory::GACHA_SHARDS, static_cast<int>(type), -1);
}
static std::string NameOf(eGachaSharedKeysType kind) { return Texts::Get(KeyOf(kind)); }

/// Reports a conversion, and tells the player in a message: its text has the key `key`_MSG, its title `key`_TITLE.
template <class From, class To> static void ReportConversion(const char* event, const std::string& key, int count,
                                                             From from, int made, To to, bool isAll = true)
{
    Reports::Record("Loot_Keys_Conversion", {{"event", event},
                                             {"from", from},
                                             {"count", count},
                                             {"fromText", KeyOf(from)},
                                             {"to", to},
                                             {"made", made},
                                             {"toText", KeyOf(to)},
                                             {"isAll", isAll}});
    PlayerInbox::Current().AddNews([&] {
        return Inbox::Words{Texts::Get(key + "_TITLE"),
                            Texts::Format(key + "_MSG", count, NameOf(from), made, NameOf(to))};
    });
}
static int Times(float value, int count) { return RoundDown(value * static_cast<float>(count)); }

/// Converts shards of a loot case into premium shards. If shards for whole cases should stay, converts only the
/// remainder.
static void ShardsToPremium(LootCases& cases, const Gacha& gacha)
{
    GachaType type = gacha.m_eGachaCollectionType;
    if (!gacha.m_ConvertToPremium || gacha.m_ConvertPremiumValue <= 0.0f || type == GachaType::PREMIUM_SHARDS) return;
    bool isAll = gacha.m_ConvertAllToPremium || gacha.m_MaxShardLimit < 1;
    int shards = cases.GetGachaShards(type), count = isAll ? shards : shards % gacha.m_MaxShardLimit;
    if (count < 1) return;
    int premium = Times(gacha.m_ConvertPremiumValue, count);
    cases.RemoveGachaShards(type, count);
    cases.AddGachaShards(GachaType::PREMIUM_SHARDS, premium);
    ReportConversion("Loot_Keys_Conv", "k_LOOT_KEYS_CONVERSION", count, type, premium, GachaType::PREMIUM_SHARDS,
                     gacha.m_ConvertAllToPremium);
}

static void ShardsToKeys(LootCases& cases, const Gacha& gacha)
{
    GachaType type = gacha.m_eGachaCollectionType;
    int count = cases.GetGachaShards(type);
    if (!gacha.m_ConvertToSharedKeys || gacha.m_ConvertSharedKeyValue <= 0.0f || count < 1) return;
    int keys = Times(gacha.m_ConvertSharedKeyValue, count);
    cases.RemoveGachaShards(type, count);
    cases.AddGachaSharedKeys(gacha.m_ConvertToSharedKeyType, keys);
    ReportConversion("Shared_Loot_Keys_Conv", "k_LOOT_KEYS_TO_SHARED_KEYS_CONV", count, type, keys,
                     gacha.m_ConvertToSharedKeyType);
}

static void KeysToPremium(LootCases& cases, const GachaSharedKeys& keys)
{
    eGachaSharedKeysType kind = keys.m_eGachaSharedKeysType;
    int count = cases.GetGachaSharedKeysCount(kind);
    if (!keys.m_ConvertAllToPremium || keys.m_ConvertPremiumValue <= 0.0f || count < 1) return;
    int premium = Times(keys.m_ConvertPremiumValue, count);
    cases.AddGachaShards(GachaType::PREMIUM_SHARDS, premium);
    cases.RemoveGachaSharedKeys(kind, count);
    ReportConversion("Shared_Keys_Conv", "k_LOOT_KEYS_CONVERSION", count, kind, premium, GachaType::PREMIUM_SHARDS);
}

void LootConversions::Run(LootCases& cases)
{
    const RemoteSwitches& switches = RemoteSwitches::Get();
    const ItemTables& tables = ItemTables::Current();
    if (switches.IsPremiumConversionEnabled)
        for (const Gacha& gacha : tables.m_GachaCollection) ShardsToPremium(cases, gacha);
    if (switches.IsSharedConversionEnabled)
        for (const Gacha& gacha : tables.m_GachaCollection) ShardsToKeys(cases, gacha);
    if (switches.IsSharedKeyToPremiumConversionEnabled)
        for (const GachaSharedKeys& keys : tables.m_GachaSharedKeysCollection) KeysToPremium(cases, keys);
}
