// The player's wrestlers, managers and talents: how they are received, improved and looked at.
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeNode.h"
#include "game/GameManager.h"
#include "game/reports/fields/CharacterFields.h"
#include "game/reports/fields/FightFields.h"
#include "game/reports/fields/ItemFields.h"
#include "game/reports/fields/ModeFields.h"
#include "game/reports/fields/ScreenFields.h"
#include "items/kinds/eCurrency.h"
#include "items/tables/ItemTables.h"
#include "player/COwnedCharacter.h"
#include "player/OwnedTeamManagers.h"
#include "player/PlayerData.h"
#include "player/Training.h"
#include "player/inventory/PlayerInventory.h"
#include "player/rewards/LootOpening.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/managers/TeamManager.h"
#include "roster/talents/TalentCollection.h"
#include "roster/talents/TalentTreeManager.h"
#include "services/analytics/ReportCatalogue.h"

#include <algorithm>
#include <fmt/format.h>

using namespace Reports;
using enum eItemCategory;

static std::string HealthAndDamage(const CharacterDetails& who)
{
    return fmt::format("{}|{}", static_cast<int>(who.m_Health), static_cast<int>(who.m_Damage));
}

/// Describes a wrestler in the fields from 15 to 20, which have this meaning in several analytics events.
static void Describe(const CharacterDetails& who, std::vector<std::string>& fields)
{
    fields[15] = EnumText(who.m_characterRarity);
    fields[16] = Text::Exact(who.m_CharRating);
    fields[17] = std::to_string(who.m_currentRank);
    fields[18] = std::to_string(who.m_currentLevel);
    fields[19] = QVA::GetCharShowTypeInfo(who, "|");
    fields[20] = EnumText(who.m_characterColors);
}

static void SendUpgrade(const Report& report)
{
    QVAEvent event = report.event;
    Describe(report.Get<CharacterDetails>("who"), event.fields);
    QVA::PutPieces(event.fields, QVA::GetSourceScreen_New(false), {3, 11, 12, 13, 14});
    event.Send();
}

/// Where the player has received a wrestler: the screen, or for messages the reason; for a loot case also the case.
static std::string ComesFrom(const Value& source)
{
    const std::string screen = QVA::GetCurrentScreen(false), place = screen == "SOCIAL" ? source.Text() : screen;
    const bool isFromCase = screen.starts_with("LOOT|GACHA") || screen.starts_with("LOOT|COLLECTIONS");
    return isFromCase ? place + "|" + EnumText(LootOpening::claimedGachaType) : place;
}

static void SendAdded(const Report& report)
{
    QVAEvent event = report.event;
    const auto& who = report.Get<CharacterDetails>("who");
    Describe(who, event.fields);
    event.fields[4] = QVA::GetCharShowTypeInfo(who, "|");
    QVA::PutPieces(event.fields, QVA::GetCurrentModeStatus(QVA::Form::Short, true), {8, 12, 13, 14});
    event.Send();
}

// --- Rewards in several events

/// Sends one analytics event for each amount of Gold and Cash. False if there is none.
static bool SendCoins(QVAEvent event, const QVA::Items& rewards, bool namesThem)
{
    event.fields[10] = "Source";
    bool isSent = false;
    for (const RewardItem& reward : rewards) {
        if (!QVA::IsCoin(reward)) continue;
        const auto currency = static_cast<eCurrency>(reward.m_subType1);
        if (namesThem) event.fields[8] = EnumText(currency);
        QVA::PutMoney(event, reward);
        event.Send();
        isSent = true;
    }
    return isSent;
}

/// Sends all rewards except money, in up to three analytics events. `first` is the first field of each.
static void SendGoods(const std::string& name, const std::string& first, const QVA::Items& rewards)
{
    const std::pair<const char*, QVA::Fields> lists[] = {{"_Reward_Others", QVA::GetParamList_RewardOthers(rewards)},
                                                         {"_Level_Up_Rewards", QVA::GetParamList_RewardLvlUp(rewards)},
                                                         {"_Rank_Up_Rewards", QVA::GetParamList_RewardRankUp(rewards)}};
    for (const auto& [kind, fields] : lists) {
        if (fields.empty()) continue;
        QVAEvent event{.name = name + kind, .fields = fields};
        event.fields.insert(event.fields.begin(), first);
        event.fields.emplace_back();
        event.Send();
    }
}

static void SendLevelUp(const Report& report)
{
    const auto& rewards = report.Get<QVA::Items>("rewards");
    if (!SendCoins(report.event, rewards, false)) report.event.Send();
    SendGoods("Player_Level_Achieved", report.Text("reached"), rewards);
}

static void SendOverdrive(const Report& report)
{
    const auto& rewards = report.Get<QVA::Items>("rewards");
    SendCoins(report.event, rewards, true);
    SendGoods("Character_Overdrive", report.Text("who:info"), rewards);
}

// --- The player's wrestlers

/// Reports for each rarity how many wrestlers the player owns, and how many of them are women.
static void SendDeck(const Report& report)
{
    using enum eRarity;
    struct Place
    {
        eRarity rarity;
        size_t all, women;
    };
    constexpr Place places[] = {{STAR_1, 0, 8},  {STAR_2, 1, 9}, {STAR_3, 2, 10},  {STAR_4, 3, 11},
                                {STAR_5, 4, 12}, {HERO, 5, 13},  {STAR_6, 14, 15}, {STAR_7, 16, 17}};
    QVAEvent event = report.event;
    for (const Place& place : places) {
        event.fields[place.all] = std::to_string(PlayerData::Current().GetCharCount(place.rarity));
        event.fields[place.women] = std::to_string(PlayerData::Current().GetFemaleCharCount(place.rarity));
    }
    event.Send();
}

/// Sends the numbers by which the game knows the player's wrestlers of this rarity, five in each field. Sends nothing
/// if the player has none.
static void SendStars(const Report& report)
{
    const auto rarity = static_cast<eRarity>(report.Find("rarity")->Number());
    std::vector<eCharacterNames> names;
    for (const auto& [key, owned] : PlayerData::Current().m_ownedCharacters)
        if (owned->m_RarityType == rarity) names.push_back(owned->m_CharacterName);
    if (names.empty()) return;
    std::ranges::sort(names);
    QVAEvent event = report.event;
    constexpr size_t levelsPlace = 6;
    for (size_t place = 0, group = 0; place < event.fields.size(); ++place)
        if (place != levelsPlace) event.fields[place] = QVA::GetCharacterGroup(names, static_cast<int>(group++));
    event.Send();
}

static void SendManagers(const Report& report)
{
    const OwnedTeamManagers& managers = PlayerData::Current().m_ownedTeamManagers;
    QVAEvent event = report.event;
    const auto put = [&](size_t place, size_t count) { event.fields[place] = std::to_string(count); };
    put(0, managers.m_ownedTeamManagers.size());
    constexpr int ranks = 5, classes = 4, afterLevel = 7;
    for (int rank = 0; rank < ranks; ++rank)
        put(static_cast<size_t>(rank + 1), static_cast<size_t>(managers.GetNoOfOwnedManagersbyRank(rank)));
    for (int kind = 0; kind < classes; ++kind)
        put(static_cast<size_t>(afterLevel + kind),
            static_cast<size_t>(managers.GetNoOfOwnedManagersbyClass(static_cast<eTeamManagerClass>(kind))));
    put(afterLevel + classes, managers.GetUnownedTeamManager().size());
    event.Send();
}

/// The number of contracts of each size.
static std::string Contracts(const Training::Units& units)
{
    constexpr int sizes = 5;
    std::vector<std::string> counts;
    for (int size = 0; size < sizes; ++size)
        counts.push_back(std::to_string(
            std::ranges::count(units, size, [](const Training::Unit& unit) { return unit.id.subtype1; })));
    return Text::Join(counts, ";");
}

/// Reports a manager's promotion. Each rank has its own field for the cards that it has cost.
static void SendManagerRank(const Report& report)
{
    QVAEvent event = report.event;
    const auto rank = static_cast<size_t>(report.Find("rank")->Number());
    constexpr size_t beforeFirst = 16, ranksTold = 4;
    event.fields[11] = std::to_string(rank + 1);
    if (rank >= 1 && rank <= ranksTold) event.fields[beforeFirst + rank] = report.Text("cards");
    event.Send();
}

// --- Talents

/// The key of the talent's title. A talent that exists in several tiers has one key for each.
static std::string TalentKey(eTalentType talent, int tier)
{
    const int places = Warehouse::Current().m_TalentTreeCollection.counterTalentType(talent);
    const std::string name = Text::ToUpper(EnumText(talent));
    return places < 2 ? fmt::format("k_TALENT_TREE_{}_TITLE", name)
                      : fmt::format("k_TALENT_TREE_{}_{}_TITLE", name, tier + 1);
}

static void SendTalents(const Report& report)
{
    constexpr size_t places[] = {0, 1, 2, 3, 4, 5, 7, 8, 9, 10};
    for (const CategoryToTalentTierMap& category : TalentTreeManager::Current().m_PlayerTalentData.UnlockedTalents) {
        QVAEvent event = report.event;
        event.name = EnumText(category.TalentCategoryType);
        const auto& tiers = category.m_TierToTalentBaseMaps;
        for (size_t i = 0; i < std::min(tiers.size(), std::size(places)); ++i)
            event.fields[places[i]] =
                fmt::format("{}|{}", TalentKey(tiers[i].TalentType, tiers[i].TierIndex), tiers[i].Level);
        if (!tiers.empty()) event.Send();
    }
}

// --- Screens about wrestlers

static void SendNodeAbilities(const Report& report)
{
    const eGameMode mode = GameManager::Mode();
    if (mode != eGameMode::STORY_MODE && mode != eGameMode::PVE_EVENT) return;
    QVAEvent event = report.event;
    event.name = mode == eGameMode::STORY_MODE ? "SPVE_Node_EDA" : "Events_Node_EDA";
    constexpr size_t most = 3, first = 2;
    const auto opponents = const_cast<EpisodeNode&>(report.Get<EpisodeNode>("node")).GetAllOpponentsList();
    for (size_t i = 0; i < std::min(opponents.size(), most); ++i)
        if (opponents[i]->m_characterDetails)
            event.fields[first + i] = QVA::GetCharacterInfo_({opponents[i]->m_characterDetails.get()});
    event.Send();
}

void RosterReports()
{
    AddValue("talentPoints",
             [] { return std::to_string(TalentTreeManager::Current().m_PlayerTalentData.AvailableTalentPoints); });
    AddWriterOf("comesFrom", ComesFrom);
    AddWriter<CharacterDetails>("health", HealthAndDamage);
    AddWriter<CharacterDetails>("name", [](const CharacterDetails& who) { return EnumText(who.m_eNames); });
    AddWriter<CharacterDetails>("rarity", [](const CharacterDetails& who) { return EnumText(who.m_characterRarity); });
    AddWriter<CharacterDetails>("class", [](const CharacterDetails& who) { return EnumText(who.m_characterColors); });
    AddWriter<CharacterDetails>(
        "gender", [](const CharacterDetails& who) { return std::string(who.m_IsMale ? "Male" : "Female"); });
    AddWriter<CharacterDetails>("rating", [](const CharacterDetails& who) { return Text::Exact(who.m_CharRating); });
    AddWriter<CharacterDetails>("rank", [](const CharacterDetails& who) { return std::to_string(who.m_currentRank); });
    AddWriter<CharacterDetails>("mode", [](const CharacterDetails& who) { return EnumText(who.m_ActiveMode); });
    AddWriter<CharacterDetails>("outfit", [](const CharacterDetails& who) { return EnumText(who.m_eAppliedOutFit); });
    AddWriter<CharacterDetails>("overdrive",
                                [](const CharacterDetails& who) { return std::to_string(who.m_OverDriveLevel); });
    AddWriter<CharacterDetails>("showBars",
                                [](const CharacterDetails& who) { return QVA::GetCharShowTypeInfo(who, "|"); });
    AddWriter<TeamManager>("manager", [](const TeamManager& who) { return EnumText(who.m_eNames); });
    AddWriter<TeamManager>("managerClass", [](const TeamManager& who) { return EnumText(who.m_ManagerClass); });
    AddWriter<TeamManager>("managerLevel", [](const TeamManager& who) { return std::to_string(who.m_currentLevel); });
    AddWriter<TeamManager>("managerMost", [](const TeamManager& who) {
        return std::to_string(who.m_managerRankList.at(static_cast<size_t>(who.m_currentRank)).MaxLevel() + 1);
    });
    AddWriter<Training::Units>("contracts", Contracts);
    AddWriter<TierToTalentNodeInfoMap>(
        "talentKey", [](const TierToTalentNodeInfoMap& node) { return TalentKey(node.TalentType, node.TierIndex); });
    AddWriter<TeamManager>("managerRank", [](const TeamManager& who) { return std::to_string(who.m_currentRank); });
    AddWriter<TeamManager>("managerRating", [](const TeamManager& who) { return Text::Exact(who.m_ManagerRating); });
    AddRows({
        {"OnCharacter_In_Deck", "Character_In_Deck", 26, "6 @level, 7 @sessions", Shape{"", SendDeck}},
        {"OnSuperStarUpgrade", "Superstar_Upgrade", 26,
         "0 who:name, 1 rankUp?Rank_Up:Level_Up, 2 materials, 4 xp, 5 step, 6 @level, 10 'Sink', 25 'Sink'",
         Money{"'1'", "cash"}, Shape{"who", SendUpgrade}},
        {"On_Player_Level_Achieved", "Player_Level_Achieved", 11, "0 reached, 9 @modeNamePlace",
         Shape{"rewards", SendLevelUp}},
        {"On_Character_Added", "Character_Added", 26,
         "0 who:name, 1 isOwned?Owned:Unowned, 2 source:comesFrom, 3 who:class, 6 @level, 7 @xp",
         Shape{"who", SendAdded}},
        {"OnZaruveroze_Info", "Zaruveroze", 11,
         "0 'Superstar_Info', 1 who:info, 2 who:mode, 3 section, 6 @level, 7 who:health"},
        {"OnZaruveroze_MaxUpgradePlayer", "Zaruveroze", 11,
         "0 'Max_Upgrade_Player', 1 who:info, 6 @level, 7 who:health"},
        {"OnCharacter_Overdrive", "Character_Overdrive", 11, "0 who:info, 1 who:overdrive, 6 @level, 9 @modeNamePlace",
         Shape{"rewards", SendOverdrive}},
        {"OnCharacter_Overdrive_Item", "Character_Overdrive_Item", 11,
         "0 who:info, 1 who:overdrive, 2 material, 6 @level, 9 @modePlace"},
        {"OnCharacter_Skill_Item", "Character_Skill", 11,
         "0 who:info, 1 who:overdrive, 2 material, 6 @level, 9 @modePlace"},
        {"OnFree_Agent_Apply", "Free_Agent_Apply", 11, "0 who:name, 6 @level"},
        {"OnFree_Agent_ReActivate", "Free_Agent_Reactivate", 11, "0 who:name, 6 @level"},
        {"Outfits", "Outfits", 11,
         "0 who:name, 1 who:rarity, 2 who:rating, 3 who:rank, 4 who:class, 5 who:showBars, 6 who:outfit, 7 owned, "
         "8 others"},
        {"Outfit_Action", "Outfit_Action", 11,
         "0 apply?Apply:Preview, 1 outfit, 2 who:outfit, 3 who:name, 4 who:rarity, 5 who:rating, 6 who:rank, "
         "7 who:class, 8 who:showBars"},
        {"OnSuperstars", "=event", 26, "6 @level", Shape{"rarity", SendStars}},
        {"OnSuperStaGetNow", "=event", 26, "0 who:name, 1 who:rarity, 2 who:class, 3 who:gender, 4 payload, 6 @level"},
        {"ManagerAdded", "Manager_Added", 26,
         "0 who:manager, 1 who:managerClass, 2 who:managerRank, 3 who:managerRating, 6 @level"},
        {"ManagerSnapshot", "Manager_In_Deck", 26, "6 @level", Shape{"", SendManagers}},
        {"ManagerLevelUpgrade", "Manager_Upgrade", 26,
         "0 who:manager, 1 who:managerClass, 3 who:managerRating, 4 'Level Up', 6 @level, 7 before, "
         "8 who:managerLevel, 9 who:managerMost, 10 who:managerRank, 12 contracts:contracts, 25 'Sink'",
         Money{"'1'", "cash"}},
        {"ManagerRankUpgrade", "Manager_Upgrade", 26,
         "0 who:manager, 1 who:managerClass, 3 who:managerRating, 4 'Rank Up', 6 @level", Money{"'1'", "cash"},
         Shape{"rank, cards", SendManagerRank}},
        {"OnManagerGetNow", "Manager_Get_It_Now", 26, "0 who:manager, 6 @level"},
        {"AbilityEnchancementPopup", "SPVE_Node_EDA", 26, "0 @modePlace, 1 isAbility?Abilities:Enhancements, 6 @level",
         Shape{"node", SendNodeAbilities}},
        {"Rtg_MyTeam", "RTG_My_Team", 26, "0 who:name, 1 who:rarity, 2 who:class, 6 @level"},
        {"TalentTreeCategory", "OFFENSE", 26, "6 @level", Shape{"", SendTalents}},
        {"Rtg_Reset_Tree", "Reset_Tree", 26, "0 category, 1 currency|amount, 6 @level"},
        {"LevelUp_Talent", "Levelup_Talent", 26, "0 category, 1 talent:talentKey, 2 level, 3 points, 6 @level"},
        {"Talent_Balance", "Talent_Balance", 26, "0 @talentPoints, 6 @level"},
    });
}
