#include "game/reports/fields/ItemFields.h"

#include "core/helpers/StringIdentifier.h"
#include "engine/base/Contains.h"
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeNode.h"
#include "game/reports/fields/CharacterFields.h"
#include "game/reports/fields/PlayerFields.h"
#include "items/ItemNames.h"
#include "items/kinds/eCurrency.h"
#include "items/kinds/eRankUpMaterialTypes.h"
#include "items/tables/ItemTables.h"
#include "modes/events/EventData.h"
#include "modes/events/PlayerTeamSystem.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/inventory/StackKind.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "services/analytics/QVAEvent.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>
#include <span>

using enum eItemCategory;

// --- Items

static bool IsForSkills(eItemCategory category)
{
    return IsOneOf(category, {OVERDRIVE_MATERIAL, SKILL_MATERIAL_SMASH, SKILL_MATERIAL_STYLE, SKILL_MATERIAL_STEAL});
}

std::string QVA::GetItemNameQty(const RewardItem& item)
{
    const eItemCategory category = item.m_ItemCategory;
    const std::string first = QVA::SubtypeName<1>(item), second = QVA::SubtypeName<2>(item);
    if (category == CHARACTERS) return first + "|" + second;
    if (category == CHAR_LEVELUP_MATERIAL) {
        const ItemRules* rules = ItemTables::Current().Rules({category, item.m_subType1, item.m_subType2});
        return fmt::format("{}|{}|{}|{}", second, first, item.m_quantity, rules ? rules->worth : 0);
    }
    if (category == CHAR_RANKUP_MATERIAL) return fmt::format("{}|{}|{}", second, first, item.m_quantity);
    if (category == CURRENCY) {
        const std::string name = GetCurrencyName(item.m_subType1);
        return fmt::format("{}|{}", name.empty() ? "None" : name, item.m_quantity);
    }
    if (category == XP) return fmt::format("XP|{}", item.m_quantity);
    if (IsForSkills(category)) return fmt::format("{}|{}|{}|{}", EnumText(category), first, second, item.m_quantity);
    const bool isCounted =
        IsOneOf(category, {HEAL_REVIVE_KIT, BOOSTS, GACHA, GACHA_SHARDS, ENERGY_REFILLS, ALLIANCE_HEAL_REVIVE_KIT,
                           AUTO_WIN_TICKET, REWARD_BOX, VERSUS_BOOST, GACHA_SHARED_KEYS, PROFILE_ICONS});
    return isCounted ? fmt::format("{}|{}", first, item.m_quantity) : EnumText(category);
}

std::string QVA::GetItemNameQtyFull(const RewardItem& item)
{
    const eItemCategory category = item.m_ItemCategory;
    const std::string first = QVA::SubtypeName<1>(item), second = QVA::SubtypeName<2>(item);
    if (category == CHARACTERS) return fmt::format("{}|{}|{}", first, second, item.m_quantity);
    if (category == CHAR_LEVELUP_MATERIAL || category == CHAR_RANKUP_MATERIAL)
        return fmt::format("{}|{}|{}", second, first, item.m_quantity);
    if (category == CURRENCY) {
        const bool isNamed = item.m_subType1 == static_cast<int>(eCurrency::Gold) ||
                             item.m_subType1 == static_cast<int>(eCurrency::Cash) ||
                             item.m_subType1 == static_cast<int>(eCurrency::Respect);
        return fmt::format("{}||{}", isNamed ? first : "", item.m_quantity);
    }
    if (category == XP) return fmt::format("XP||{}", item.m_quantity);
    const std::string name = EnumText(category);
    if (IsForSkills(category)) return fmt::format("{0}_{1}|{0}_{2}|{3}", name, first, second, item.m_quantity);
    const bool isCounted = IsOneOf(
        category, {HEAL_REVIVE_KIT, BOOSTS, GACHA, GACHA_SHARDS, ENERGY_REFILLS, AUTO_WIN_TICKET, VERSUS_BOOST});
    return isCounted ? fmt::format("{}||{}", first, item.m_quantity) : name;
}

std::string QVA::GetSubTypeName(int subtype, eItemCategory category, int subtype1, int subtype2)
{
    const bool isNamed =
        IsForSkills(category) ||
        IsOneOf(category, {CHARACTERS, CHAR_LEVELUP_MATERIAL, CHAR_RANKUP_MATERIAL, CURRENCY, HEAL_REVIVE_KIT, BOOSTS,
                           GACHA, GACHA_SHARDS, ENERGY_REFILLS, ITEM_BUNDLE, ALLIANCE_HEAL_REVIVE_KIT, AUTO_WIN_TICKET,
                           CHAR_OUTFIT, VERSUS_BOOST, TEAM_MANAGER, MGR_CONTRACT_MATERIAL, MGR_RANKUP_CARDS});
    if (!isNamed || (subtype != 1 && category == ENERGY_REFILLS)) return {};
    return Text::ToLower(Utility::GetSubtypeName(category, subtype == 1 ? 1 : 2, subtype == 1 ? subtype1 : subtype2));
}

// --- Lists

std::string QVA::GetItemNameQtyForList(const Items& items)
{
    Fields texts;
    for (const RewardItem& item : items) texts.push_back(GetItemNameQty(item));
    return Text::Join(texts, "||");
}

std::string QVA::GetTeamSelectString()
{
    return "Team_Select_" + GetShowTypeString(PlayerTeamSystem::Current().GetMySelectedShowType());
}

/// The items, followed by the team's show if the event needs a team of one show.
static std::string WithTeam(const QVA::Items& items, const EventData* event)
{
    const std::string list = QVA::GetItemNameQtyForList(items);
    if (!event || !event->m_isTeamSelect) return list;
    return (items.empty() ? "" : list + "|") + QVA::GetTeamSelectString();
}

QVA::Items QVA::Select(const Items& rewards, std::initializer_list<eItemCategory> categories)
{
    Items selected;
    for (const eItemCategory category : categories)
        for (const RewardItem& item : rewards)
            if (item.m_ItemCategory == category ||
                (category == SKILL_MATERIAL_SMASH && item.m_ItemCategory == SKILL_MATERIAL_STEAL))
                selected.push_back(item);
    return selected;
}

int QVA::XpIn(const Items& rewards)
{
    int xp = 0;
    for (const RewardItem& item : Select(rewards, {XP})) xp += item.m_quantity;
    return xp;
}

bool QVA::IsCoin(const RewardItem& item)
{
    return item.m_ItemCategory == CURRENCY &&
           IsOneOf(static_cast<eCurrency>(item.m_subType1), {eCurrency::Gold, eCurrency::Cash});
}

QVA::Items QVA::Aggregated(const Items& rewards, eItemCategory category)
{
    const int kinds = static_cast<int>(category == CHAR_LEVELUP_MATERIAL ? eCharacterColors::SHOWMAN
                                                                         // this value stands for rank-up materials,
                                                                         // which belong to no class
                                                                         : eCharacterColors{7});
    constexpr int tiers = 7;
    Items sums;
    for (int kind = 0; kind <= kinds; ++kind)
        for (int tier = 1; tier <= tiers; ++tier) {
            int count = 0;
            bool isThere = false;
            for (const RewardItem& item : rewards) {
                if (item.m_ItemCategory != category || item.m_subType1 != tier || item.m_subType2 != kind) continue;
                count += item.m_quantity;
                isThere = true;
            }
            if (isThere) sums.emplace_back(category, tier, kind, count);
        }
    return sums;
}

QVA::Items QVA::OfSubtype2(const Items& rewards, int subtype2)
{
    Items selected;
    std::ranges::copy_if(rewards, std::back_inserter(selected),
                         [=](const RewardItem& item) { return item.m_subType2 == subtype2; });
    return selected;
}

static std::string ListOf(const QVA::Items& rewards, std::initializer_list<eItemCategory> categories)
{
    return QVA::GetItemNameQtyForList(QVA::Select(rewards, categories));
}

static std::string XpOf(const QVA::Items& rewards) { return QVA::GetXPStatus(QVA::XpIn(rewards)); }

static bool IsEmpty(const QVA::Fields& fields)
{
    return std::ranges::all_of(fields, [](const std::string& text) { return text.empty(); });
}

// --- Rewards

QVA::Fields QVA::GetParamList_RewardOthers(const Items& rewards, const EventData* event)
{
    return {ListOf(rewards, {CHARACTERS}),
            ListOf(rewards, {HEAL_REVIVE_KIT}),
            ListOf(rewards, {BOOSTS}),
            ListOf(rewards, {ENERGY_REFILLS}),
            ListOf(rewards, {GACHA}),
            ListOf(rewards, {GACHA_SHARDS}),
            ListOf(rewards, {OVERDRIVE_MATERIAL}),
            WithTeam(Select(rewards, {SKILL_MATERIAL_SMASH}), event),
            XpOf(rewards),
            ListOf(rewards, {GACHA_SHARED_KEYS})};
}

/// Returns one field for each kind of material, with the names and quantities of the rewards of that kind. `sums` has
/// the rewards, with equal ones added up; `kinds` is the number of kinds.
static QVA::Fields ByKind(const QVA::Items& sums, int kinds)
{
    QVA::Fields fields;
    for (int kind = 0; kind < kinds; ++kind) fields.push_back(QVA::GetItemNameQtyForList(QVA::OfSubtype2(sums, kind)));
    return fields;
}

constexpr int classKinds = 7, rankUpKinds = 8;

QVA::Fields QVA::GetParamList_RewardLvlUp(const Items& rewards, const EventData* event)
{
    const Items sums = Aggregated(rewards, CHAR_LEVELUP_MATERIAL);
    if (sums.empty()) return {};
    Fields fields = ByKind(sums, classKinds);
    fields.push_back(WithTeam({}, event));
    fields.push_back(XpOf(rewards));
    return fields;
}

QVA::Fields QVA::GetParamList_RewardRankUp(const Items& rewards, const EventData* event)
{
    const Items sums = Aggregated(rewards, CHAR_RANKUP_MATERIAL);
    if (sums.empty()) return {};
    Fields fields = ByKind(sums, rankUpKinds);
    fields.back() = WithTeam(OfSubtype2(sums, rankUpKinds - 1), event);
    fields.push_back(XpOf(rewards));
    return fields;
}

QVA::Fields QVA::GetParamList_RewardRankUp_TagNew(const Items& rewards, const EventData* event)
{
    const Items sums = Aggregated(rewards, CHAR_RANKUP_MATERIAL);
    if (sums.empty()) return {};
    Fields fields = ByKind(sums, rankUpKinds);
    if (!fields.back().empty()) fields.back() = WithTeam(OfSubtype2(sums, rankUpKinds - 1), event);
    fields.insert(fields.begin() + rankUpKinds / 2, XpOf(rewards));
    return fields;
}

QVA::Fields QVA::GetParamList_RewardAll_FTUE(const Items& rewards)
{
    Fields fields;
    for (const eItemCategory category : {CHARACTERS, HEAL_REVIVE_KIT, BOOSTS, ENERGY_REFILLS, GACHA, GACHA_SHARDS,
                                         CHAR_LEVELUP_MATERIAL, CHAR_RANKUP_MATERIAL})
        fields.push_back(ListOf(rewards, {category}));
    return IsEmpty(fields) ? Fields() : fields;
}

QVA::Fields QVA::GetParamList_RewardOthers_1v1(const Items& rewards)
{
    const Fields fields = {ListOf(rewards, {GACHA}), ListOf(rewards, {GACHA_SHARDS}),
                           ListOf(rewards, {CHARACTERS, HEAL_REVIVE_KIT, BOOSTS, ENERGY_REFILLS, OVERDRIVE_MATERIAL,
                                            SKILL_MATERIAL_SMASH, VERSUS_BOOST})};
    return IsEmpty(fields) ? Fields() : Fields{fields[0], fields[1], fields[2], "", XpOf(rewards), "", "", ""};
}

QVA::Fields QVA::GetParamList_RewardOthers_MileStoneTagNew(const Items& rewards)
{
    Fields fields = GetParamList_RewardOthers_1v1(rewards);
    if (!fields.empty()) fields[4].clear();
    return fields;
}

QVA::Fields QVA::GetParamList_RewardOthers_RankTagNew(const Items& rewards)
{
    Fields wrestlers;
    for (const RewardItem& item : Select(rewards, {CHARACTERS})) {
        const auto who = Warehouse::Current().m_CharMasterCollection.GetCharacter(
            static_cast<eCharacterNames>(item.m_subType1), static_cast<eRarity>(item.m_subType2));
        if (who)
            wrestlers.push_back(fmt::format("{}|{}|{}|{}", EnumText(who->m_eNames), EnumText(who->m_characterRarity),
                                            EnumText(who->m_characterColors), who->m_IsMale ? "Male" : "Female"));
    }
    return {Text::Join(wrestlers, "||"),
            ListOf(rewards, {GACHA}),
            XpOf(rewards),
            ListOf(rewards, {GACHA_SHARDS}),
            ListOf(rewards,
                   {HEAL_REVIVE_KIT, BOOSTS, ENERGY_REFILLS, OVERDRIVE_MATERIAL, SKILL_MATERIAL_SMASH, VERSUS_BOOST}),
            ""};
}

std::string QVA::GetParamList_RewardShardKeys(const Items& rewards) { return ListOf(rewards, {GACHA_SHARED_KEYS}); }
std::string QVA::GetParamList_RewardCurrency(const Items& rewards) { return ListOf(rewards, {CURRENCY}); }

void QVA::PutReward(Fields& fields, size_t place, const RewardItem& reward)
{
    fields[place] = EnumText(reward.m_ItemCategory);
    fields[place + 1] = SubtypeName<1>(reward);
    fields[place + 2] = SubtypeName<2>(reward);
    fields[place + 3] = std::to_string(reward.m_quantity);
}

void QVA::PutMoney(QVAEvent& event, int currency, int64_t amount, int64_t alsoComing)
{
    const int64_t balance = PlayerData::Current().m_wallet.Balance(static_cast<eCurrency>(currency));
    event.currencyName = std::to_string(currency);
    event.currencyValue = std::to_string(amount);
    event.accountBalance = std::to_string(balance + alsoComing);
}

static void PutReward(QVAEvent& event, const RewardItem& reward, std::span<const size_t> places)
{
    std::string first, second;
    Utility::SetSubtypeStrings(reward, first, second);
    event.fields[places[0]] = EnumText(reward.m_ItemCategory);
    event.fields[places[1]] = first;
    event.fields[places[2]] = second;
    event.fields[places[3]] = std::to_string(reward.m_quantity);
    if (reward.m_ItemCategory != CURRENCY) return;
    event.fields[25] = "Source";
    QVA::PutMoney(event, reward, reward.m_quantity);
}

void QVA::OnRecieveReward(const QVAEvent& event, const Items& rewards)
{
    constexpr std::array<std::array<size_t, 4>, 4> places{
        {{1, 2, 3, 4}, {5, 7, 8, 9}, {10, 11, 12, 13}, {14, 15, 16, 17}}};
    size_t next = 0;
    do {
        QVAEvent part = event;
        for (size_t i = 0; i < places.size() && next < rewards.size(); ++i) PutReward(part, rewards[next++], places[i]);
        part.Send();
    } while (next < rewards.size());
}

// --- The player's belongings

int QVA::GetStashItemCount(const ItemId& item)
{
    const auto* inventory = PlayerData::Current().m_inventory.get();
    if (!inventory) return 0;
    return static_cast<int>(std::ranges::count_if(inventory->GetStashList(), [&](const PlayerInventory::Stack& entry) {
        return entry->m_id == StackKind::Normalized(item);
    }));
}

int QVA::GetItemQuantity(const ItemId& item)
{
    const auto* inventory = PlayerData::Current().m_inventory.get();
    const bool isCounted = IsForSkills(item.category) ||
                           IsOneOf(item.category, {CHAR_LEVELUP_MATERIAL, CHAR_RANKUP_MATERIAL, HEAL_REVIVE_KIT, BOOSTS,
                                                   ENERGY_REFILLS, AUTO_WIN_TICKET});
    int owned = 0;
    if (inventory && isCounted) owned = inventory->m_ItemsInventory.Count(StackKind::Normalized(item));
    if (inventory && item.category == GACHA_REROLL) owned = inventory->GetGachaRerollCount();
    return owned + GetStashItemCount(item);
}

// --- Suffixes

std::string QVA::GetOrGateSuffix(const EpisodeNode* targetNode)
{
    const bool isOr =
        targetNode && targetNode->m_entryEligibility.useOrCondition && targetNode->m_entryEligibility.GetValid();
    return isOr ? "|OR GATE" : "";
}

std::string QVA::GetManagerSetSuffix()
{
    const std::string& set = PlayerData::Current().m_AssignedTeamManagerCollectionSet;
    if (set.empty() || set == StringIdentifier::TEAM_MANAGER_COLLECTION_BASE_NAME) return {};
    return "_SET" + set.substr(set.starts_with('S') ? 1 : 0);
}
