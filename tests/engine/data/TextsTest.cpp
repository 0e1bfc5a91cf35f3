#include "engine/data/Texts.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "engine/data/Resources.h"
#include "engine/data/TemporaryFolder.h"

#include <algorithm>
#include <gmock/gmock.h>
#include <set>

using testing::ElementsAre;
using testing::IsEmpty;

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

/// Earlier versions had a folder for each language, and operators still have such packs of content.
TEST(Texts, OfEarlierPacksReplaceTheGamesOwn)
{
    const TemporaryFolder pack;
    ASSERT_TRUE(Files::Write(pack / "texts/German/Menu.json", R"({"texts": {"k_BUTTON_CLOSE": "Tschüss"}})"));
    Resources::AddRoot(pack.Path());
    EXPECT_EQ(Texts::Get("k_BUTTON_CLOSE"), "Close");
    EXPECT_TRUE(Texts::SetLanguage("German"));
    EXPECT_EQ(Texts::Get("k_BUTTON_CLOSE"), "Tschüss");
}

static std::vector<std::string> PlaceholdersOf(const std::string& text)
{
    std::vector<std::string> placeholders = Text::Split(text, "{");
    placeholders.erase(placeholders.begin());
    for (std::string& each : placeholders) each.resize(each.find('}'));
    std::ranges::sort(placeholders);
    return placeholders;
}

TEST(Texts, EveryKeyStandsInOneFileWithTheSamePlaceholdersInEachLanguage)
{
    const std::vector<std::string> languages = Texts::Languages();
    ASSERT_THAT(languages, testing::IsSupersetOf({"Arabic", "English", "German"}));
    std::set<std::string> keys;
    std::vector<std::string> wrong;
    for (const std::string& path : Resources::ListFiles("texts")) {
        if (!path.ends_with(".json")) continue;
        const Result<Json> file = Json::Parse(*Resources::ReadFile(path));
        for (const auto& [key, texts] : (*file)["texts"].AllMembers()) {
            if (!keys.insert(key).second) wrong.push_back(key + " stands in two files");
            // some languages have number forms that English lacks
            const bool isNumberForm = key.ends_with("_DUAL") || key.ends_with("_FEW");
            if (isNumberForm && Texts::Has(key.substr(0, key.rfind('_')))) continue;
            const std::string english = texts["English"].Text();
            for (const std::string& language : languages)
                if (const std::string text = texts[language].Text(); text.empty())
                    wrong.push_back(key + " is missing in " + language);
                else if (PlaceholdersOf(text) != PlaceholdersOf(english))
                    wrong.push_back(key + " has other placeholders in " + language);
        }
    }
    EXPECT_GT(keys.size(), 1000u);
    EXPECT_THAT(wrong, IsEmpty());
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
    EXPECT_EQ(Texts::Listed({"تيتان", "الصقر"}), "تيتان، الصقر");
}

TEST(Texts, NumbersAreWrittenAsInThePlayersLanguageAndNowhereElse)
{
    struct Case
    {
        const char* format;
        Text::Argument value;
        const char *english, *german, *arabic;
    };
    const Case cases[] = {
        {"{0:n0}", 2800, "2,800", "2.800", "2,800"},
        {"{0:n0}", 999, "999", "999", "999"},
        {"{0:n0}", -1234567.0, "-1,234,567", "-1.234.567", "-1,234,567"},
        {"x{0:0.##}", 1.25f, "x1.25", "x1,25", "x1.25"},
        {"{0}k", 2.5f, "2.5k", "2,5k", "2.5k"},
        {"{0:#,##0.0}, {0:F2}.", 1234.5, "1,234.5, 1234.50.", "1.234,5, 1234,50.", "1,234.5, 1234.50."},
        {"+{0:0.#}%[-] 5%", 7.5, "+7.5%[-] 5%", "+7,5\u00A0%[-] 5%", "+7.5%[-] 5%"},
        {"{0}%", "12", "12%", "12\u00A0%", "12%"}};
    for (const Case& c : cases) {
        const std::pair<const char*, const char*> languages[] = {
            {"English", c.english}, {"German", c.german}, {"Arabic", c.arabic}};
        for (const auto& [language, text] : languages) {
            ASSERT_TRUE(Texts::SetLanguage(language));
            EXPECT_EQ(Texts::Fill(c.format, c.value), text) << language;
            EXPECT_EQ(Text::Format(c.format, c.value), c.english) << "files and servers read the same everywhere";
        }
    }
    ASSERT_TRUE(Texts::SetLanguage("German"));
    EXPECT_EQ(Texts::Format("k_RATING_OF", 2800), "Wertung 2.800");
}

TEST(Texts, AFamilyOfScreensHasAFileOfItsOwnEvenInALaterPackage)
{
    Texts::Add("English", {{"k_BUTTON_OK", "Fine"}});
    TemporaryFolder folder;
    ASSERT_TRUE(Files::Write(folder / "texts/Inbox.json", R"({"texts": {"k_INBOX_READ": {"English": "Read"}}})"));
    Resources::AddRoot(folder.Path());
    EXPECT_EQ(Texts::Get("k_INBOX_READ"), "Read");
    EXPECT_EQ(Texts::Get("k_BUTTON_CLOSE"), "Close");
    EXPECT_EQ(Texts::Get("k_BUTTON_OK"), "Fine");
    EXPECT_FALSE(Texts::Has("k_INBOX_WRITE"));
}

TEST(Texts, ALaterPackageChangesThoseThatItHasAndHidesNoOthers)
{
    const TemporaryFolder package, broken;
    const std::string file = "texts/Shared.json";
    ASSERT_TRUE(Files::Write(package / file, R"({"texts": {"k_BUTTON_OK": {"English": "Fine", "French": "Bien"}}})"));
    Resources::AddRoot(package.Path());
    EXPECT_EQ(Texts::Get("k_BUTTON_OK"), "Fine");
    EXPECT_EQ(Texts::Get("k_BUTTON_CLOSE"), "Close") << "newer than that package, perhaps";
    ASSERT_TRUE(Texts::SetLanguage("French")) << "a package may bring a language";
    EXPECT_EQ(Texts::Get("k_BUTTON_OK"), "Bien");
    EXPECT_EQ(Texts::Get("k_BUTTON_CLOSE"), "Close");
    ASSERT_TRUE(Texts::SetLanguage("English"));
    ASSERT_TRUE(Files::Write(broken / file, R"({"texts": {"k_BUTTON_OK": {"English": "Good",}}})"));
    Resources::AddRoot(broken.Path());
    EXPECT_EQ(Texts::Get("k_BUTTON_OK"), "Fine");
}
