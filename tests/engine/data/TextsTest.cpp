#include "engine/data/Texts.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "engine/data/Resources.h"
#include "support/TemporaryFolder.h"

#include <gmock/gmock.h>

TEST(Texts, ComeInTheChosenLanguageAndFallBackToEnglish)
{
    EXPECT_EQ(Texts::Language(), "English");
    EXPECT_EQ(Texts::Get("k_BUTTON_CLOSE"), "Close");
    EXPECT_EQ(Texts::Get("k_NO_SUCH_KEY"), "");
    int changes = 0;
    Connection connection = Texts::Changed().Connect([&] { ++changes; });
    EXPECT_FALSE(Texts::SetLanguage("Klingon"));
    EXPECT_TRUE(Texts::SetLanguage("German"));
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(Texts::Get("k_BUTTON_CLOSE"), "Schließen");
    EXPECT_EQ(Texts::Format("k_PLAYER_LEVEL", 20), "Stufe 20");
    EXPECT_EQ(Preferences::GetText("Language"), "German");

    Texts::Add("English", {{"k_NEWS", "News"}});
    Texts::Add("German", {{"k_BUTTON_CLOSE", "Zu"}, {"k_NEWS", ""}});
    EXPECT_EQ(Texts::Get("k_BUTTON_CLOSE"), "Zu");
    EXPECT_EQ(Texts::Get("k_NEWS"), "News");
}

TEST(Texts, EveryLanguageHasTheSameKeysAndPlaceholders)
{
    auto outline = [](const std::string& language) {
        std::map<std::string, std::vector<std::string>> placeholders;
        std::vector<std::string> files = Resources::ListFiles("texts/" + language);
        files.push_back("texts/" + language + ".json");
        for (const std::string& path : files) {
            Result<Json> file = Json::Parse(*Resources::ReadFile(path));
            for (const auto& [key, text] : (*file)["texts"].AllMembers()) {
                EXPECT_FALSE(placeholders.contains(key)) << key << " stands in two files";
                std::vector<std::string> parts = Text::Split(text.Text(), "{");
                for (size_t i = 1; i < parts.size(); ++i) parts[i].resize(parts[i].find('}'));
                placeholders[key].assign(parts.begin() + 1, parts.end());
                std::sort(placeholders[key].begin(), placeholders[key].end());
            }
        }
        return placeholders;
    };
    ASSERT_GE(Texts::Languages().size(), 3u);
    const auto english = outline("English");
    for (const std::string& language : Texts::Languages()) {
        const auto own = outline(language);
        std::vector<std::string> wrong;
        for (const auto& [key, placeholders] : english)
            if (!own.contains(key))
                wrong.push_back(key + " is missing");
            else if (own.at(key) != placeholders)
                wrong.push_back(key + " has other placeholders");
        for (const auto& [key, placeholders] : own)
            if (!english.contains(key)) wrong.push_back(key + " is missing in English");
        EXPECT_THAT(wrong, testing::IsEmpty()) << language;
    }
}

TEST(Texts, RightToLeftLinesKeepTheirLengthAndDirection)
{
    std::string text = "مرحبا Titan [FF0000]في الحلبة[-] الليلة";
    EXPECT_EQ(Texts::FixRightToLeft(text, 10), text);
    ASSERT_TRUE(Texts::SetLanguage("Arabic"));
    EXPECT_TRUE(Texts::IsRightToLeft());
    EXPECT_EQ(Texts::FixRightToLeft(text, 11), "\u200Fمرحبا Titan\n\u200F[FF0000]في الحلبة[-]\n\u200Fالليلة");
    EXPECT_EQ(Texts::FixRightToLeft("Titan 3:2 Falcon", 5), "Titan 3:2 Falcon");
    EXPECT_EQ(Texts::GetPlain("k_ROSTER_NAME_TITAN"), "تيتان");
    EXPECT_EQ(Texts::Get("k_ROSTER_NAME_TITAN"), "\u200Fتيتان");
}

TEST(Texts, AFamilyOfScreensHasAFileOfItsOwn)
{
    TemporaryFolder folder;
    ASSERT_TRUE(Files::Write(folder.Path() + "/texts/English/Inbox.json", R"({"texts": {"k_INBOX_READ": "Read"}})"));
    Resources::AddRoot(folder.Path());
    EXPECT_EQ(Texts::Get("k_INBOX_READ"), "Read");
    EXPECT_EQ(Texts::Get("k_BUTTON_CLOSE"), "Close");
    EXPECT_FALSE(Texts::Has("k_INBOX_WRITE"));
}
