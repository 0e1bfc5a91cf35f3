// Checks the game's tables. Otherwise a mistake would only show when somebody comes to that event, story or season.
#include "core/data/iCDNEngineJSON.h"
#include "engine/base/Contains.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/ui/drawing/SpriteAtlas.h"
#include "fight/episodes/BattleGroupEpisodeData.h"
#include "items/kinds/GachaType.h"
#include "items/tables/ItemTables.h"
#include "modes/events/CampaignData.h"
#include "modes/quests/QuestDefinition.h"
#include "modes/story/NarrationData.h"
#include "modes/story/SeasonData.h"
#include "modes/story/TemplateEpisodeData.h"
#include "player/OnePlayer.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "services/logging/Complaints.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <filesystem>
#include <re2/re2.h>
#include <set>

// Finds the game's tables by walking their folders, loads them with the game's own loaders, and
// compares them with the texts, pictures, loot cases and source code that they depend on. Because
// the names come from the folders, a new table there is tested without a change here. The loaders'
// complaints gather in a shared object, which some tests expect to be empty at the end. Paths are
// relative, so the tests must start in the folder that holds content, src and tools.
class TableFiles : public OnePlayer
{
protected:
    /// Names of the folder's files without their endings, as the game asks for them.
    static std::vector<std::string> In(const std::string& folder)
    {
        const std::filesystem::path root = "content/" + tables + folder;
        std::vector<std::string> names;
        // Throws if the folder doesn't exist, so a wrong name fails the test instead of giving an
        // empty list. Files in subfolders keep their folder in the name.
        for (const auto& file : std::filesystem::recursive_directory_iterator(root))
            if (file.is_regular_file())
                names.push_back(std::filesystem::relative(file.path(), root).replace_extension().string());
        // The file system gives files in no fixed order. Sorting makes failures come in the same
        // order on each machine.
        std::ranges::sort(names);
        return names;
    }

    static std::string TextOf(const std::string& name)
    {
        return Resources::ReadFile(tables + name + ".txt").value_or("");
    }

    static bool IsCampaign(const std::string& event)
    {
        // Looks for the field's name in the raw text, because the right loader can't be chosen
        // before the kind of the file is known.
        return TextOf("12_ProgressionData/PveEpisodes/" + event).find("m_CampaignDiffData") != std::string::npos;
    }

    // googletest makes a new fixture for each test, so this is there before a test loads its first
    // table, and is made anew for the next test.
    Complaints complaints;

private:
    static inline const std::string tables = "QuovaneGamesData/game_variable_api_files/cdn_files/";
};

TEST_F(TableFiles, OfEventsAreWhole)
{
    for (const std::string& name : In("12_ProgressionData/PveEpisodes")) {
        const bool isOfAlliance = name.starts_with("34_AllianceWars") || name.starts_with("35_AllianceEvents");
        // The contents decide first: a file with campaign data goes to the campaign loader
        // whatever its name. The prefix counts among the others, and what is left is a plain
        // event.
        EXPECT_TRUE(IsCampaign(name) ? CampaignData::LoadFromFile(name) != nullptr
                    : isOfAlliance   ? BattleGroupEpisodeData::LoadFromFile(name) != nullptr
                                     : EpisodeData::LoadFromFile(name) != nullptr)
            << name;
    }
    EXPECT_EQ(complaints.Heard(), "");
}

// Within one event, the cash must rise with each difficulty that has nodes. Sums of 100, 150 and
// 150 would fail at the third, because equal pay isn't enough.
TEST_F(TableFiles, OfEventsPayMoreWhereTheyAreHarder)
{
    for (const std::string& name : In("12_ProgressionData/PveEpisodes")) {
        if (!name.starts_with("30_") && !name.starts_with("31_") && !name.ends_with("HomeGround")) continue;
        // read without the changes that the game makes to it, so that the amounts are those in the file
        EpisodeData event;
        ASSERT_TRUE(iCDNEngineJSON().GetObject("12_ProgressionData/PveEpisodes/" + name + ".txt", event));
        // Starts at 0, so the first difficulty must pay some cash too.
        int before = 0;
        for (const EpisodeDifficulty& way : event.m_difficulty) {
            if (way.Nodes.empty()) continue; // the list has room for more difficulties than the event has
            int cash = 0;
            for (const Reward* reward : {&way.m_difficultyReward, &way.m_completionReward})
                for (const RewardItem& item : reward->m_ItemList)
                    if (item.m_ItemCategory == eItemCategory::CURRENCY) cash += item.m_quantity;
            EXPECT_GT(cash, before) << name;
            before = cash;
        }
    }
}

/// The parts of a campaign open one after another, some only if a certain wrestler has won the last fight of the part
/// before. Beginners must own such a wrestler.
TEST_F(TableFiles, OfCampaignsAskForWrestlersWhomBeginnersHave)
{
    // One and the same wrestler must meet both conditions: the wish of the next part, and the sex
    // with which the last fight begins. Two one-star wrestlers stand for what beginners own.
    const auto isBeginners = [](const CampaignEventData& wish, const NodeFight& last) {
        return std::ranges::any_of(std::array{eCharacterNames::Titan, eCharacterNames::Juniper}, [&](auto name) {
            const auto& who = *Warehouse::Current().m_CharMasterCollection.GetCharacter(name, eRarity::STAR_1);
            return wish.IsAskedFor(who) && who.m_IsMale == last.BeginsWithMan();
        });
    };
    // Counts the conditions that were checked. Without it, the test would also pass if no campaign
    // were found or none asked for a wrestler.
    int asked = 0;
    for (const std::string& name : In("12_ProgressionData/PveEpisodes")) {
        if (!IsCampaign(name)) continue;
        const auto campaign = CampaignData::LoadFromFile(name);
        for (const CampaignDifficultyData& chapter : campaign->m_CampaignDiffData)
            for (size_t town = 1; town < chapter.m_CampaignEventData.size(); ++town) {
                // The first part has nothing before it, so the loop starts at 1. Both lists run in
                // parallel: the wish at index 2 is checked against the difficulty at index 1.
                const CampaignEventData& wish = chapter.m_CampaignEventData[town];
                const EpisodeDifficulty& before = chapter.m_CampaignDiffEpisodeData->m_difficulty[town - 1];
                if (!wish.IsSuperStarConditions()) continue;
                EXPECT_TRUE(isBeginners(wish, before.Nodes.back().m_nodeFightList.front()))
                    << name << ", chapter " << static_cast<int>(chapter.m_difficulty) << ", town " << town;
                ++asked;
            }
    }
    EXPECT_GT(asked, 0);
}

TEST_F(TableFiles, OfStoriesAreWhole)
{
    for (const std::string& name : In("12_ProgressionData/Stories")) EXPECT_TRUE(SeasonDataList::LoadFromFile(name));
    // The names to load are numbers: "Template_" has nine characters, so Template_12 gives 12.
    for (const std::string& name : In("12_ProgressionData"))
        if (name.starts_with("Template_"))
            EXPECT_TRUE(TemplateEpisodeData::LoadFromFile(std::stoi(name.substr(9)))) << name;
    Narration().Load();
    EXPECT_EQ(complaints.Heard(), "");
}

TEST_F(TableFiles, NameTextsThatThereAre)
{
    int count = 0;
    for (const char* folder : {"content/QuovaneGamesData", "content/22_Training", "content/ui"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            if (!IsOneOf(file.path().extension().string(), {".txt", ".json", ".xml"})) continue;
            const std::string text = Files::Read(file.path().string()).ValueOr({});
            re2::StringPiece rest = text;
            // Each match moves rest behind it, so the loop ends after the last key. The quotes
            // belong to the pattern: "k_OK" is found, but k_OK within a longer sentence isn't. The
            // delimiter re is needed because the pattern itself contains a bracket followed by a
            // quote.
            for (std::string key; RE2::FindAndConsume(&rest, R"re("(k_\w+)")re", &key); ++count)
                EXPECT_TRUE(Texts::Has(key)) << file.path().string() << " names " << key;
        }
    // Guards against a search that finds next to nothing, for example because keys are written
    // differently.
    EXPECT_GT(count, 900);
}

/// Each loot case must have a model, a sign and a name. Otherwise, nothing would report the mistake in its table.
TEST_F(TableFiles, HaveLootCasesThatCanBeSeen)
{
    for (const Gacha& one : ItemTables::Current().m_GachaCollection) {
        const std::string name = EnumText(one.m_eGachaCollectionType);
        EXPECT_TRUE(Texts::Has("k_LOOT_" + name)) << name;
        EXPECT_TRUE(Resources::ReadFile("17_Loot_Assets/Prefabs/" + one.m_Path3D + ".xml")) << name;
        // An empty path means that the case has no such layer, which is allowed. A path that is
        // given must lead to a picture in the atlas.
        for (const std::string& sign : {one.m_Path2DBase, one.m_Path2DOverlay1, one.m_Path2DOverlay2,
                                        one.m_PathShardBase, one.m_PathShardOverlay1, one.m_PathShardOverlay2})
            EXPECT_TRUE(sign.empty() || SpriteAtlas::Find(sign)) << name << " wears " << sign;
    }
}

TEST_F(TableFiles, AreWhatTheirScriptsWrite)
{
    EXPECT_EQ(std::system("python3 tools/all_tables.py --check"), 0) << "Edit the script, not the table, and run it";
}

/// Returns the kinds of deeds that the game's code reports to tasks, such as `{.type = JOIN_ALLIANCE}`.
static std::set<std::string> ReportedDeeds()
{
    std::set<std::string> deeds;
    for (const auto& file : std::filesystem::recursive_directory_iterator("src")) {
        if (file.path().extension() != ".cpp") continue;
        const std::string code = Files::Read(file.path().string()).ValueOr({});
        re2::StringPiece rest = code;
        // Finds both ways of reporting, an assignment to type and a call of HappeningInFight(),
        // with or without the enum's name in front. The \b keeps out longer names that end in
        // type, such as m_type.
        for (std::string deed;
             RE2::FindAndConsume(&rest, R"((?:\btype = |\bHappeningInFight\()(?:eQuestTaskTypes::)?([A-Z_]+))", &deed);)
            deeds.insert(deed);
    }
    return deeds;
}

/// A task can't be done if no code reports that the player has done it.
TEST_F(TableFiles, AskForNothingThatNobodyNotices)
{
    const std::set<std::string> deeds = ReportedDeeds();
    for (const char* name : {"DailyQuest", "BeginnerQuest"}) {
        const Result<QuestDefinition> quest = QuestDefinition::Load("02_PlayerData/" + std::string(name) + ".txt");
        ASSERT_TRUE(quest) << name;
        for (const TaskDefinition& task : quest->m_QuestTaskDefn)
            EXPECT_TRUE(deeds.contains(EnumText(task.m_eTaskType)))
                << name << " asks for " << EnumText(task.m_eTaskType);
    }
}

/// Texts tell a player where to get more of an item, and the item must really be there.
TEST_F(TableFiles, HaveThingsWhereTheirTextsSay)
{
    using enum eItemCategory;
    constexpr int grown = 60;
    const std::pair<const char*, GachaType> cases[] = {{"k_SOURCE_GachaHourly", GachaType::HOURLY},
                                                       {"k_SOURCE_Gacha", GachaType::EVENT_SHARDS},
                                                       {"k_SOURCE_GachaAndLevels", GachaType::DAILY},
                                                       {"k_SOURCE_GachaMain", GachaType::MAIN_EVENT}};
    constexpr auto ofPolar = static_cast<int>(eCharacterColors::WILDCARD);
    for (const ItemId& thing :
         std::initializer_list<ItemId>{{HEAL_REVIVE_KIT, 0},
                                       {HEAL_REVIVE_KIT, 4},
                                       {HEAL_REVIVE_KIT, 8},
                                       {HEAL_REVIVE_KIT, 12},
                                       {CHAR_LEVELUP_MATERIAL, 1},
                                       {CHAR_LEVELUP_MATERIAL, 2},
                                       {CHAR_LEVELUP_MATERIAL, 3},
                                       {CHAR_RANKUP_MATERIAL, 1},
                                       {CHAR_RANKUP_MATERIAL, 2, 1},
                                       {MGR_CONTRACT_MATERIAL, 2},
                                       {SKILL_MATERIAL_STEAL, static_cast<int>(eRarity::STAR_3), ofPolar},
                                       {SKILL_MATERIAL_STEAL, static_cast<int>(eRarity::STAR_5), ofPolar},
                                       {SKILL_MATERIAL_STEAL, static_cast<int>(eRarity::STAR_7), ofPolar}}) {
        const ItemInfo info = ItemInfo::Of(thing.category, thing.subtype1, thing.subtype2, 1);
        const std::string source = PanelMenuItemObject::GetSource(info);
        // The item's panel gives a finished text, not its key. So the text is compared with each
        // key's text to find the loot case that it speaks of.
        const auto* found = std::ranges::find_if(cases, [&](const auto& it) { return source == Texts::Get(it.first); });
        // Without a match, found points behind the array and must not be read below.
        ASSERT_NE(found, std::end(cases)) << info.ToString();
        const std::vector<ItemInfo> things = ItemTables::Current().GetGacha(found->second)->GetGachaInfo(grown);
        EXPECT_TRUE(std::ranges::any_of(things,
                                        [&](const ItemInfo& it) {
                                            // A missing second subtype may be written as a
                                            // negative number or as 0. Both count as 0 here, so -1
                                            // and 0 match, but 1 and 0 don't.
                                            return it.Item == info.Item && it.Subtype1 == info.Subtype1 &&
                                                   std::max(it.Subtype2, 0) == std::max(info.Subtype2, 0);
                                        }))
            << info.ToString() << ": " << source;
    }
}
