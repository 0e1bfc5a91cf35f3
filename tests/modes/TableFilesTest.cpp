// A slip in a table would otherwise show only when somebody comes to that event, story or season.
#include "engine/base/Contains.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "fight/episodes/BattleGroupEpisodeData.h"
#include "modes/events/CampaignData.h"
#include "modes/story/NarrationData.h"
#include "modes/story/SeasonData.h"
#include "modes/story/TemplateEpisodeData.h"
#include "player/OnePlayer.h"
#include "services/logging/Complaints.h"

#include <filesystem>
#include <re2/re2.h>

class TableFiles : public OnePlayer
{
protected:
    /// Names without their ending, as the game asks for them.
    static std::vector<std::string> In(const std::string& folder)
    {
        const std::filesystem::path root = "content/" + tables + folder;
        std::vector<std::string> names;
        for (const auto& file : std::filesystem::recursive_directory_iterator(root))
            if (file.is_regular_file())
                names.push_back(std::filesystem::relative(file.path(), root).replace_extension().string());
        std::ranges::sort(names);
        return names;
    }

    static std::string TextOf(const std::string& name)
    {
        return Resources::ReadFile(tables + name + ".txt").value_or("");
    }

    Complaints complaints;

private:
    static inline const std::string tables = "QuovaneGamesData/game_variable_api_files/cdn_files/";
};

TEST_F(TableFiles, OfEventsAreWhole)
{
    for (const std::string& name : In("12_ProgressionData/PveEpisodes")) {
        const bool isOfAlliance = name.starts_with("34_AllianceWars") || name.starts_with("35_AllianceEvents");
        const bool hasChapters =
            TextOf("12_ProgressionData/PveEpisodes/" + name).find("m_CampaignDiffData") != std::string::npos;
        EXPECT_TRUE(hasChapters    ? CampaignData::LoadFromFile(name) != nullptr
                    : isOfAlliance ? BattleGroupEpisodeData::LoadFromFile(name) != nullptr
                                   : EpisodeData::LoadFromFile(name) != nullptr)
            << name;
    }
    EXPECT_EQ(complaints.Heard(), "");
}

TEST_F(TableFiles, OfStoriesAreWhole)
{
    for (const std::string& name : In("12_ProgressionData/Stories")) EXPECT_TRUE(SeasonDataList::LoadFromFile(name));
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
            for (std::string key; RE2::FindAndConsume(&rest, R"re("(k_\w+)")re", &key); ++count)
                EXPECT_TRUE(Texts::Has(key)) << file.path().string() << " names " << key;
        }
    EXPECT_GT(count, 900);
}

TEST_F(TableFiles, AreWhatTheirScriptsWrite)
{
    EXPECT_EQ(std::system("python3 tools/all_tables.py --check"), 0) << "Edit the script, not the table, and run it";
}
