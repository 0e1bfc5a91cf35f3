#include "player/inventory/LootCases.h"

#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "player/LocalPushNotificationManager.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "services/logging/GameLog.h"
#include "services/utilities/PlayerPrefsManager.h"

#include <limits>
#include <tuple>

static const Gacha* DefinitionOf(GachaType type) { return ItemTables::Current().GetGacha(type); }

/// Returns how many shards or keys are needed for one case; 1 for cases that the player gets as a whole. If the table
/// needs 0 shards, the case can never be completed.
static int PriceOf(const Gacha& gacha)
{
    bool isWhole = !gacha.m_IsShardGacha && !gacha.m_UsesOnlySharedKeys;
    return isWhole ? 1 : gacha.m_MaxShardLimit > 0 ? gacha.m_MaxShardLimit : std::numeric_limits<int>::max();
}

static int Sum(int a, int64_t b)
{
    return static_cast<int>(std::clamp<int64_t>(a + b, 0, std::numeric_limits<int>::max()));
}

template <class Map, class Key> static int ValueIn(const Map& map, const Key& key)
{
    auto found = map.find(key);
    return found == map.end() ? 0 : found->second;
}

static void Report(eItemCategory category, GachaType type, int amount)
{
    if (GameManager* game = GameManager::m_instance)
        game->UpdateProgression(category, static_cast<int>(type), static_cast<float>(amount));
}

/// Key of the preference with the time at which the last opened case had become full.
static std::string DueKey(GachaType type) { return "GACHA_DUE_" + EnumText(type); }
/// Key of the preference with the time at which a filling case would have become full if the clock hadn't been put
/// back. It is only written if that happens.
static std::string BeforeKey(GachaType type) { return "GACHA_DUE_BEFORE_" + EnumText(type); }

// --- Getting and losing them

void LootCases::AddGacha(GachaType type, int quantity)
{
    const Gacha* gacha = DefinitionOf(type);
    if (!gacha) GameLog::Error("There is no loot case " + EnumText(type) + " to be given");
    if (!gacha || quantity < 1) return;
    if (gacha->m_UsesOnlySharedKeys) return AddKeysFor(*gacha, quantity);
    if (gacha->m_eGachaCategory == eGachaCategory::TIME_BASED) {
        for (TimedGacha& timed : Timed())
            if (timed.type == type) timed = {type, 1}; // a case that is given to the player is full at once
    } else {
        int64_t price = gacha->m_IsShardGacha ? std::max(gacha->m_MaxShardLimit, 0) : 1;
        m_owned[type] = Sum(m_owned[type], price * quantity);
    }
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
}

/// Gives the player the keys for a case that opens with keys.
void LootCases::AddKeysFor(const Gacha& gacha, int quantity)
{
    if (gacha.m_MaxShardLimit < 1 || !ItemTables::Current().GetSharedKeys(gacha.m_UsesSharedKeyType))
        return GameLog::Error("No keys open the loot case " + EnumText(gacha.m_eGachaCollectionType));
    AddGachaSharedKeys(gacha.m_UsesSharedKeyType, Sum(0, int64_t{gacha.m_MaxShardLimit} * quantity));
}

void LootCases::AddGachaShards(GachaType type, int shards)
{
    const Gacha* gacha = DefinitionOf(type);
    bool areNoMore = PlayerData::Current().m_ShardCompletionMgr.CheckIfShardsFillMaxIterationsDone(type);
    if (!gacha || !gacha->m_IsShardGacha || shards < 1 || areNoMore) return;
    int before = GetGachaQuantity(type);
    m_owned[type] = Sum(m_owned[type], shards);
    Report(eItemCategory::GACHA_SHARDS, type, shards);
    Report(eItemCategory::GACHA, type, GetGachaQuantity(type) - before);
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
}

void LootCases::AddGachaSharedKeys(eGachaSharedKeysType kind, int quantity)
{
    if (!ItemTables::Current().GetSharedKeys(kind) || quantity < 1) return;
    m_keys[kind] = Sum(m_keys[kind], quantity);
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
}

std::vector<GachaItem> LootCases::GetOffer(GachaType type) const
{
    const auto offer = m_offers.find(type);
    return offer == m_offers.end() ? std::vector<GachaItem>() : offer->second;
}
void LootCases::StoreOffer(GachaType type, std::vector<GachaItem> offer)
{
    m_offers[type] = std::move(offer);
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
}

bool LootCases::RemoveGacha(GachaType type)
{
    const Gacha* gacha = DefinitionOf(type);
    if (!gacha || GetGachaQuantity(type) < 1) return false;
    m_offers.erase(type);
    if (gacha->m_UsesOnlySharedKeys)
        m_keys[gacha->m_UsesSharedKeyType] -= PriceOf(*gacha);
    else if (gacha->m_eGachaCategory != eGachaCategory::TIME_BASED)
        m_owned[type] -= PriceOf(*gacha);
    for (TimedGacha& timed : Timed()) {
        if (timed.type != type) continue;
        PlayerPrefsManager::SetString(DueKey(type), std::to_string(timed.readyAt));
        timed = {type};
    }
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    return true;
}

void LootCases::RemoveGachaShards(GachaType type, int quantity)
{
    const Gacha* gacha = DefinitionOf(type);
    if (!gacha || !gacha->m_IsShardGacha || quantity < 1 || !m_owned.contains(type)) return;
    m_owned[type] = Sum(m_owned[type], -int64_t{quantity});
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
}

void LootCases::RemoveGachaSharedKeys(eGachaSharedKeysType kind, int quantity)
{
    if (quantity < 1 || !m_keys.contains(kind)) return;
    m_keys[kind] = Sum(m_keys[kind], -int64_t{quantity});
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
}

// --- Counting them

int LootCases::GetGachaQuantity(GachaType type) const
{
    const Gacha* gacha = DefinitionOf(type);
    if (!gacha) return 0;
    if (gacha->m_UsesOnlySharedKeys) return GetGachaSharedKeysCount(gacha->m_UsesSharedKeyType) / PriceOf(*gacha);
    if (const TimedGacha* timed = GetTimedGacha(type)) return timed->quantity;
    return ValueIn(m_owned, type) / PriceOf(*gacha);
}
int LootCases::GetReadyQuantity(GachaType type) const
{
    const Gacha* gacha = DefinitionOf(type);
    return gacha && !gacha->IsLocked(GameManager::TimeInSeconds()) ? GetGachaQuantity(type) : 0;
}
int LootCases::GetGachaShards(GachaType type) const
{
    const Gacha* gacha = DefinitionOf(type);
    return gacha && gacha->m_IsShardGacha ? ValueIn(m_owned, type) : 0;
}
int LootCases::GetGachaSharedKeysCount(eGachaSharedKeysType kind) const { return ValueIn(m_keys, kind); }

int LootCases::GetTotalOwnedGachaCount() const
{
    int total = 0;
    for (const auto& [type, count] : m_owned) total += GetGachaQuantity(type);
    return total;
}

std::vector<LootSelectData> LootCases::GetGachaClaimList(eGachaTabType tab, bool withUpgradable) const
{
    std::vector<LootSelectData> list;
    auto add = [&](GachaType type) {
        const Gacha* gacha = DefinitionOf(type);
        bool fits = gacha && !gacha->m_UsesOnlySharedKeys && gacha->ValidTab(tab) &&
                    (withUpgradable || gacha->m_UpgradesLeft < 1);
        if (int count = GetReadyQuantity(type); fits && count > 0) list.push_back({type, count});
    };
    for (const auto& [type, count] : m_owned) add(type);
    for (const TimedGacha& timed : Timed()) add(timed.type);
    return list;
}

std::vector<GachaType> LootCases::GetOwnedGacha(int most, eGachaTabType tab, bool withUpgradable) const
{
    std::vector<LootSelectData> list = GetGachaClaimList(tab, withUpgradable);
    std::ranges::stable_partition(list, [this](const LootSelectData& row) { return GetTimedGacha(row.Type); });
    std::vector<GachaType> cases;
    for (const LootSelectData& row : list)
        for (int i = 0; i < row.Count && static_cast<int>(cases.size()) < most; ++i)
            if (!DefinitionOf(row.Type)->HideItems) cases.push_back(row.Type);
    return cases;
}

int LootCases::GetAllGachaClaimStateQuantity(eGachaTabType tab) const
{
    int count = 0;
    for (const LootSelectData& row : GetGachaClaimList(tab)) count += row.Count;
    return count;
}

std::vector<const Gacha*> LootCases::GetGachaList(eGachaTabType tab) const
{
    int64_t now = GameManager::TimeInSeconds();
    std::vector<const Gacha*> list;
    auto isShown = [&](const Gacha& gacha) {
        return !gacha.HideInMenu || GetGachaQuantity(gacha.m_eGachaCollectionType) > 0 ||
               GetGachaShards(gacha.m_eGachaCollectionType) > 0;
    };
    for (const Gacha& gacha : ItemTables::Current().m_GachaCollection)
        if (gacha.ValidTab(tab) && isShown(gacha)) list.push_back(&gacha);
    std::ranges::stable_sort(list, std::less<>(), [&](const Gacha* gacha) {
        bool isLocked = gacha->IsLocked(now);
        return std::tuple(isLocked, !isLocked && GetGachaQuantity(gacha->m_eGachaCollectionType) < 1,
                          -gacha->m_DisplayOrder);
    });
    return list;
}

// --- Those that fill up

std::vector<LootCases::TimedGacha>& LootCases::Timed() const
{
    if (m_timed.empty())
        for (const Gacha& gacha : ItemTables::Current().m_GachaCollection)
            if (gacha.m_eGachaCollectionType == GachaType::HOURLY || gacha.m_eGachaCollectionType == GachaType::DAILY)
                m_timed.push_back({gacha.m_eGachaCollectionType});
    return m_timed;
}

const LootCases::TimedGacha* LootCases::GetTimedGacha(GachaType type) const
{
    auto timed = std::ranges::find(Timed(), type, &TimedGacha::type);
    return timed == m_timed.end() ? nullptr : &*timed;
}

void LootCases::SetTimedGacha()
{
    for (TimedGacha& timed : Timed()) {
        if (timed.quantity > 0 || timed.readyAt > 0) continue;
        int64_t seconds = DefinitionOf(timed.type)->m_TimeInSecond;
        timed.readyAt = GameManager::TimeInSeconds() + seconds;
        bool isDaily = timed.type == GachaType::DAILY;
        LocalPushNotificationManager::Schedule(isDaily ? LP_TYPE::GACHA_24HR : LP_TYPE::GACHA_4HR, seconds,
                                               isDaily ? "k_LOCAL_PUSH_LOOT_DAILY" : "k_LOCAL_PUSH_LOOT_HOURLY");
        PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    }
}

void LootCases::FillTimedGacha(GachaType type)
{
    for (TimedGacha& timed : Timed())
        if (timed.type == type) timed = {type, 1};
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
}

void LootCases::ShortenTimedGacha(GachaType type, int64_t seconds)
{
    for (TimedGacha& timed : Timed())
        if (timed.type == type && timed.quantity == 0) timed.readyAt -= seconds;
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    UpdateTimeGacha();
}

/// Corrects a case that fills with time, after the device's clock was put back.
///
/// The clock may have been ahead before. Then a case that was full only for this reason is empty again. However many
/// cases the player has opened by that clock, the wait for the next one is as long as after a single case.
///
/// The clock may also have been right before. Then, once it is put right again, the case becomes full when it would
/// have without these changes.
static void NoticeClockSetBack(LootCases::TimedGacha& timed, int64_t now)
{
    const int64_t seconds = DefinitionOf(timed.type)->m_TimeInSecond;
    const int64_t before = Text::ToInt64(PlayerPrefsManager::GetString(BeforeKey(timed.type))).value_or(0);
    if (timed.quantity == 0 && before > timed.readyAt && before <= now + seconds) timed.readyAt = before;
    if (timed.readyAt > now) timed.quantity = 0;
    if (timed.readyAt <= now + seconds) return;
    if (timed.readyAt > before) PlayerPrefsManager::SetString(BeforeKey(timed.type), std::to_string(timed.readyAt));
    const int64_t due = Text::ToInt64(PlayerPrefsManager::GetString(DueKey(timed.type))).value_or(0);
    timed.readyAt = std::min(timed.readyAt, std::clamp(due, now, now + seconds) + seconds);
}

void LootCases::UpdateTimeGacha()
{
    if (!TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1)) return;
    int64_t now = GameManager::TimeInSeconds();
    for (TimedGacha& timed : Timed()) {
        NoticeClockSetBack(timed, now);
        if (timed.quantity > 0 || timed.readyAt < 1 || timed.readyAt > now) continue;
        timed.quantity = 1;
        PlayerSaveData::GainWithTime([&] { Report(eItemCategory::GACHA, timed.type, 1); });
        PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    }
}

// --- Saves

void LootCases::Clear()
{
    m_owned.clear();
    m_keys.clear();
    m_timed.clear();
    m_unread.clear();
    m_offers.clear();
}

/// Writes the items from which the player may choose: "1:16:4:1,1:12:4:1". The numbers of an item are its category, its
/// two subtypes and the quantity.
static std::string PackOffer(const std::vector<GachaItem>& offer)
{
    std::vector<std::string> items;
    for (const GachaItem& item : offer)
        items.push_back(Text::Format("{0}:{1}:{2}:{3}", static_cast<int>(item.m_ItemCategory), item.m_subType1,
                                     item.m_subType2, item.m_quantity));
    return Text::Join(items, ",");
}
static std::vector<GachaItem> ReadOffer(const std::string& text)
{
    std::vector<GachaItem> offer;
    for (const std::string& item : Text::SplitWithoutEmpty(text, ",")) {
        std::vector<int> numbers;
        for (const std::string& number : Text::Split(item, ":")) numbers.push_back(Text::ToInt(number).value_or(-1));
        // if the saved items are invalid, returns none; the player then gets other items to choose from
        if (numbers.size() != 4 || numbers[0] < 0 || numbers[3] < 1) return {};
        offer.emplace_back(static_cast<eItemCategory>(numbers[0]), numbers[1], numbers[2], numbers[3]);
    }
    return offer;
}

/// Writes the player's cases: "8_2|0;2_1|130;5_1|0|1:16:4:1" has the type, the number of cases, the shards, and the
/// items from which the player may choose.
std::string LootCases::PackOwned() const
{
    std::vector<std::string> entries = m_unread;
    for (const auto& [type, count] : m_owned) {
        const Gacha* gacha = DefinitionOf(type);
        bool isWhole = gacha && !gacha->m_IsShardGacha, isFromShards = gacha && gacha->m_IsShardGacha;
        const std::string offer = PackOffer(GetOffer(type));
        // If the tables lack the case, it isn't known whether the number counts cases or shards, so it is written as
        // both.
        entries.push_back(Text::Format("{0}_{1}|{2}{3}", static_cast<int>(type),
                                       isFromShards ? GetGachaQuantity(type) : count, isWhole ? 0 : count,
                                       offer.empty() ? "" : "|" + offer));
    }
    return Text::Join(entries, ";");
}
std::string LootCases::PackTimed() const
{
    std::vector<std::string> entries;
    for (const TimedGacha& timed : Timed())
        entries.push_back(Text::Format("{0}_{1}|{2}", static_cast<int>(timed.type), timed.quantity, timed.readyAt));
    return Text::Join(entries, ";");
}
std::string LootCases::PackKeys() const
{
    std::vector<std::string> entries;
    for (const auto& [kind, count] : m_keys)
        entries.push_back(Text::Format("{0}_0|{1}", static_cast<int>(kind), count));
    return Text::Join(entries, ";");
}

/// Splits the text into entries such as "5_1|20|offer". Calls `take` with the three numbers of each entry (here 5, 1
/// and 20) and the text after them. Returns false if some entries were invalid.
template <class Take> static bool ForEachEntry(const std::string& text, const Take& take)
{
    bool isSound = true;
    for (const std::string& entry : Text::SplitWithoutEmpty(text, ";")) {
        size_t first = entry.find('_'), second = entry.find('|'), third = entry.find('|', second + 1);
        std::optional<int> type = Text::ToInt(entry.substr(0, first));
        std::optional<int64_t> quantity, rest;
        if (first != std::string::npos && second != std::string::npos && first < second) {
            quantity = Text::ToInt64(entry.substr(first + 1, second - first - 1));
            rest = Text::ToInt64(entry.substr(second + 1, third - second - 1));
        }
        if (type && quantity && rest)
            take(*type, *quantity, *rest, third == std::string::npos ? "" : entry.substr(third + 1));
        else
            isSound = false;
    }
    return isSound;
}

/// Whether the case is now opened with keys that other cases use, too, so that players can't own whole cases of this
/// kind any more. Those in older saves are dropped.
static bool IsResetSharedGacha(const Gacha& gacha)
{
    return gacha.m_UsesOnlySharedKeys && EnumText(gacha.m_eGachaCollectionType).find("_SHARED") != std::string::npos;
}

bool LootCases::LoadOwned(const std::string& text)
{
    return ForEachEntry(text, [this](int number, int64_t quantity, int64_t shards, const std::string& offer) {
        auto type = static_cast<GachaType>(number);
        const Gacha* gacha = DefinitionOf(type);
        if (type == GachaType::HOURLY || type == GachaType::DAILY) return;
        if (!gacha)
            return m_unread.push_back(
                Text::Format("{0}_{1}|{2}{3}", number, quantity, shards, offer.empty() ? "" : "|" + offer));
        if (!IsResetSharedGacha(*gacha)) m_owned[type] = Sum(0, gacha->m_IsShardGacha ? shards : quantity);
        if (!offer.empty()) m_offers[type] = ReadOffer(offer);
    });
}
bool LootCases::LoadTimed(const std::string& text)
{
    return ForEachEntry(text, [this](int number, int64_t quantity, int64_t readyAt, auto&&) {
        for (TimedGacha& timed : Timed())
            if (timed.type == static_cast<GachaType>(number)) timed = {timed.type, quantity > 0 ? 1 : 0, readyAt};
    });
}
bool LootCases::LoadKeys(const std::string& text)
{
    return ForEachEntry(text, [this](int number, int64_t, int64_t count, auto&&) {
        m_keys[static_cast<eGachaSharedKeysType>(number)] = Sum(0, count);
    });
}
