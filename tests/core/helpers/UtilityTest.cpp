/*
 * Tests helpers for parsing, comparing, colours, geometry, searching the scene, shuffling, waiting
 * and experiment data, and also the encryption of saves and the lookup of decks and scenes.
 * Parsers run through tables of texts and results with 9 as the fallback, which none of the
 * readable texts yield, so a fallback can't be mistaken for a parsed number. Some tests change
 * shared state such as the language or the scale of time, and the order of their steps matters.
 */
#include "core/helpers/Utility.h"
#include "core/helpers/FileEncryption.h"
#include "core/helpers/SceneIdentifier.h"
#include "core/helpers/StringIdentifier.h"
#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"
#include "engine/data/Json.h"
#include "engine/data/Texts.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "engine/ui/widgets/Label.h"
#include "support/Frames.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::FloatNear;

namespace {

// NONE is -1 so that the real coins count from 0.
enum class Coin : int
{
    NONE = -1,
    GOLD,
    CASH
};
// The unnamed argument only selects the overload for this enumeration. Nothing derives the table
// from the enumeration, so both must be changed together. It is static because callers get a
// reference to it.
const EnumTable& NamesOf(Coin)
{
    static const EnumTable names{{"NONE", -1}, {"GOLD", 0}, {"CASH", 1}};
    return names;
}

}

TEST(Utility, ParsesWhatMakesSenseAndFallsBackOtherwise)
{
    // Spaces around the number and a sign are accepted. A fraction, hexadecimal digits, a
    // thousands comma or a number too large for 32 bits give the fallback, although the 64-bit
    // version below reads the same large number.
    const std::pair<const char*, int> whole[] = {{" 42 ", 42}, {"+7", 7},          {"-1", -1}, {"4.2", 9},
                                                 {"", 9},      {"99999999999", 9}, {"0x1", 9}, {"1,000", 9}};
    for (const auto& [text, number] : whole) EXPECT_EQ(Utility::ParseStrToInt(text, 9), number) << text;
    EXPECT_EQ(Utility::ParseStrToInt64("99999999999", 9), 99999999999);

    // Commas in front of the decimal point are skipped wherever they stand, so "1,5" is 15 and not
    // 1.5. A comma behind the point or a second point gives the fallback.
    const std::pair<const char*, float> real[] = {{"1,5", 15.0f},       {"1.5e2", 150.0f}, {"-.5", -0.5f},
                                                  {"1,234.5", 1234.5f}, {"1.2.3", 9.0f},   {"1.5,0", 9.0f}};
    for (const auto& [text, number] : real) {
        EXPECT_EQ(Utility::ParseStrToFloat(text, 9.0f), number) << text;
        EXPECT_EQ(Utility::ParseStrToDouble(text, 9.0), number) << text;
    }
    EXPECT_TRUE(Utility::ParseStrToBool(" TRUE", false));
    EXPECT_FALSE(Utility::ParseStrToBool("1", false));

    EXPECT_EQ(Utility::ParseEnum(Coin::NONE, " cash ", true), Coin::CASH);
    EXPECT_EQ(Utility::ParseEnum(Coin::NONE, "cash", false), Coin::NONE);
    // A number is taken even if no enumerator has it, so callers may receive a Coin that is none
    // of the three.
    EXPECT_EQ(static_cast<int>(Utility::ParseEnum(Coin::NONE, "99")), 99);
    // The month comes before the day in the forms with slashes, the year 26 means 2026, and 3 PM
    // is 15 o'clock, so all five texts name one moment.
    for (const char* date : {"12/24/2026 3:04:05 PM", "12/24/26 15:04:05", "December 24, 2026 3:04:05 PM",
                             "Thursday, December 24, 2026 15:04:05", "2026-12-24T15:04:05Z"})
        EXPECT_EQ(Utility::ParseDateTime(date), DateTime::From(2026, 12, 24, 15, 4, 5)) << date;
    EXPECT_FALSE(Utility::ParseDateTime("soon"));
}

TEST(Utility, ComparesTextsAndRangesLoosely)
{
    EXPECT_TRUE(Utility::Equals(" Hello", "hello "));
    EXPECT_TRUE(Utility::Contains("Grand Prize", " PRIZE"));
    EXPECT_FALSE(Utility::Contains("Grand", "Grand Prize"));
    // An upper bound of -1 means that there is none: 5 is in range from 1 on, and 0 still falls
    // below the lower bound.
    EXPECT_TRUE(Utility::IsInRange(5, 1, -1));
    EXPECT_FALSE(Utility::IsInRange(0, 1, -1));
    EXPECT_FALSE(Utility::ValueIsInBetween(1, 1, 2));
    EXPECT_TRUE(Utility::ValueIsInBetweenInclusive(1, 1, 2));
    EXPECT_TRUE(Utility::isDigits("0123"));
    // Looking only for characters that aren't digits would let the empty text pass, so it needs a
    // case of its own.
    EXPECT_FALSE(Utility::isDigits(""));
    EXPECT_FALSE(Utility::isDigits("12a"));
}

TEST(Utility, ShowsTimesAndKnowsLanguages)
{
    // The largest unit needed comes first and all smaller ones follow, even when they are 0.
    // Negative times carry the sign in each unit, as division in C++ cuts towards zero: -61 is -1
    // minute and -1 second.
    const std::pair<int64_t, const char*> times[] = {
        {59, "0m 59s"}, {3600, "1h 0m 0s"}, {86400, "1d 0h 0m 0s"}, {90061, "1d 1h 1m 1s"}, {-61, "-1m -1s"}};
    for (const auto& [seconds, text] : times) EXPECT_EQ(Utility::GetTimeString(seconds), text);
    // The units follow the language of Texts, which is shared, so English has to be set again
    // before other tests run.
    Texts::SetLanguage("German");
    EXPECT_EQ(Utility::GetTimeString(5 * 3600 + 28 * 60), "5h 28min 0s");
    Texts::SetLanguage("English");

    // Upper and lower case count here, so "german" is unknown and gives "en", as do Dutch and the
    // empty name.
    const std::pair<const char*, const char*> languages[] = {{"Chinese (Simplified)", "zh-CN"},
                                                             {"Chinese", "zh"},
                                                             {"Portuguese (Brazil)", "pt-BR"},
                                                             {"german", "en"},
                                                             {"German", "de"},
                                                             {"Dutch", "en"},
                                                             {"English (UK)", "en"},
                                                             {"", "en"}};
    for (const auto& [name, code] : languages) EXPECT_EQ(Utility::GetMappedLanguageCode(name), code) << name;
}

TEST(Utility, ColoursKeepTheirStrengthWhenTheirHueTurns)
{
    // The colour channels are given from 0 to 255 but the alpha from 0 to 1: 51 / 255 is 0.2, and
    // 0.5 stays as it is.
    Color red = Utility::ColorConvert(255.0f, 51.0f, 51.0f, 0.5f);
    for (int sixth = 0; sixth < 6; ++sixth) {
        Color turned = Utility::ColorHueShift(red, static_cast<float>(sixth) / 6.0f);
        float channels[] = {turned.r, turned.g, turned.b};
        // At whole sixths of the circle each channel is either at the top or at the bottom. Red is
        // high at 0, 1 and 5, green from 1 to 3, blue from 3 to 5; at 1, for example, red and
        // green are 1 and blue is 0.2.
        bool isHigh[] = {sixth < 2 || sixth == 5, sixth >= 1 && sixth <= 3, sixth >= 3};
        for (int i = 0; i < 3; ++i) EXPECT_THAT(channels[i], FloatNear(isHigh[i] ? 1.0f : 0.2f, 1e-5f)) << sixth;
        EXPECT_EQ(turned.a, 0.5f);
    }
    EXPECT_EQ(Utility::ColorMultiply(red, 2.0f).a, 0.5f);
}

TEST(Utility, DirectionsTurnIntoPlanesAndPlacesAreApart)
{
    // The second vector is the normal of the plane, and its length of 5 must not matter. A normal
    // of length 0 describes no plane, so the direction comes back unchanged.
    EXPECT_EQ(Utility::ProjectToPlane({1.0f, 2.0f, 3.0f}, {0.0f, 5.0f, 0.0f}), Vec3(1.0f, 0.0f, 3.0f));
    EXPECT_EQ(Utility::ProjectToPlane({1.0f, 2.0f, 3.0f}, Vec3(0.0f)), Vec3(1.0f, 2.0f, 3.0f));
    // Unlike projecting, rotating keeps the length: (3, 4, 0) is 5 long, so the result is 5 and
    // not 3. A direction along the normal has no part in the plane to turn to and stays as it was.
    EXPECT_EQ(Utility::RotateToPlane({3.0f, 4.0f, 0.0f}, {0.0f, 1.0f, 0.0f}), Vec3(5.0f, 0.0f, 0.0f));
    EXPECT_EQ(Utility::RotateToPlane({0.0f, 2.0f, 0.0f}, {0.0f, 1.0f, 0.0f}), Vec3(0.0f, 2.0f, 0.0f));

    // One degree along the equator is about 111.2 kilometres or 60 nautical miles.
    EXPECT_NEAR(Utility::DistanceTo(0, 0, 0, 1, 'K'), 111.2, 0.1);
    EXPECT_NEAR(Utility::DistanceTo(0, 0, 0, 1, 'N'), 60.0, 0.1);
    // An arccosine is NaN if rounding lifts its argument just above 1, and NaN isn't equal to 0,
    // so a distance reckoned that way would fail here.
    for (double latitude : {52.52, -33.87, 0.1, 89.9})
        EXPECT_EQ(Utility::DistanceTo(latitude, 13.405, latitude, 13.405, 'K'), 0.0);
}

TEST(Utility, FindsObjectsByNameAndChangesTheLayerOfActiveOnes)
{
    SceneObject& root = SceneObject::Create("Arm");
    SceneObject& upper = SceneObject::Create("Upper", &root);
    SceneObject& arm = SceneObject::Create("arm", &upper);
    SceneObject& hidden = SceneObject::Create("Hidden", &root);
    EXPECT_EQ(Utility::FindChild(root, "Arm"), &root);
    // The root's own name matches as well if case is ignored, yet the deep search returns the
    // object two levels below it.
    EXPECT_EQ(Utility::FindDeepChild(root, "ARM"), &arm);
    EXPECT_EQ(Utility::FindDeepChild(root, "leg"), nullptr);

    hidden.SetActive(false);
    // Objects that are inactive at this moment are passed over and keep their layer, here 0.
    Utility::ChangeLayer(root, "UI");
    EXPECT_EQ(root.Layer(), arm.Layer());
    EXPECT_NE(root.Layer(), 0);
    EXPECT_EQ(hidden.Layer(), 0);
}

TEST(Utility, ShufflingDrawsOneNumberForEachPlaceFromTheWholeList)
{
    // Gives 3, 2, 1, 0 in place of random numbers and checks that each draw spans all four places,
    // not just the remaining ones.
    struct
    {
        int draws = 0;
        int Range(int from, int below)
        {
            EXPECT_EQ(below - from, 4);
            return 3 - draws++;
        }
    } source;
    std::vector<std::string> names{"a", "b", "c", "d"};
    // The list goes through d b c a, d c b a and d b c a back to a b c d.
    Utility::ShuffleList(names, source);
    EXPECT_EQ(source.draws, 4);
    // the random numbers make the shuffling swap each pair twice, which leads back to the old order
    EXPECT_THAT(names, ElementsAre("a", "b", "c", "d"));
    std::vector<std::string> none;
    // An empty list must not ask for a number, as there is no valid range to draw from.
    Utility::ShuffleList(none, source);
    EXPECT_EQ(source.draws, 4);
}

TEST(Utility, WaitsForRealTimeWhateverTheGamesClockDoes)
{
    Component& owner = SceneObject::Create("owner").Add<Label>();
    // The game's clock now stands still, so a wait that counted game time would not end. A wait of
    // 0 seconds is over before StartRoutine returns, without a frame.
    Time::SetScale(0.0f);
    EXPECT_FALSE(owner.StartRoutine(Utility::WaitForRealSeconds(0.0f)).IsRunning());
    RoutineHandle wait = owner.StartRoutine(Utility::WaitForRealSeconds(0.02f));
    EXPECT_TRUE(wait.IsRunning());
    EXPECT_TRUE(RunFramesUntil([&] { return !wait.IsRunning(); }));
}

namespace {

struct Speeds
{
    int speed = 1;
    bool isFast = true;
    Coin currency = Coin::GOLD;
    void Describe(Fields& f) { MEMBERS(f, speed, isFast, currency); }
};
// Holds Speeds as a member so that paths such as settings^speed have a level to descend into.
struct Balance : Tracked
{
    Speeds settings;
    std::string name = "a";
    float factor = 1.0f;
    void Describe(Fields& f) override { MEMBERS(f, settings, name, factor); }
};

}

TEST(Utility, ExperimentsSetWhatTheyNameAndSkipTheRest)
{
    Balance balance;
    // The keys are paths with ^ between the members. Of the two values the last argument picks
    // one: true the first, false the second, so speed becomes 5 here and 2 below. An empty key, an
    // unknown member on the way, a value that is no list and a list of three are skipped.
    Json data = *Json::Parse(R"({"": [1, 2], "settings^speed": ["2", "5"], "settings^isFast": [1, "true"],
        "settings^currency": [0, 1], "settings^gone^speed": [1, 1], "settings": 3, "name": ["a", "b", "c"],
        "factor": [1, "2.5"]})");
    Utility::SetExperimentProperties(balance, data, false);
    EXPECT_EQ(balance.settings.speed, 5);
    // The text "true" doesn't switch it on: the member began as true and is now false, while the
    // number 1 makes it true below.
    EXPECT_FALSE(balance.settings.isFast);
    EXPECT_EQ(balance.settings.currency, Coin::CASH);
    EXPECT_EQ(balance.name, "a");
    EXPECT_EQ(balance.factor, 2.5f);

    Utility::SetExperimentProperties(balance, data, true);
    EXPECT_EQ(balance.settings.speed, 2);
    EXPECT_TRUE(balance.settings.isFast);

    // Values that can't be read leave what the previous call has set: GOLD from 0, a speed of 2
    // and a factor of 1. Both states are tried so that each text of a pair is met.
    Json unreadable = *Json::Parse(R"({"settings^currency": ["x", "y"], "settings^speed": ["fast", "5.5"],
        "factor": ["", "1.2.3"]})");
    for (bool hasEnded : {true, false}) Utility::SetExperimentProperties(balance, unreadable, hasEnded);
    EXPECT_EQ(balance.settings.currency, Coin::GOLD);
    EXPECT_EQ(balance.settings.speed, 2);
    EXPECT_EQ(balance.factor, 1.0f);
}

TEST(FileEncryption, ASaveWithAnyTextComesBackWhole)
{
    std::string every;
    // Takes each character below 0x3000 and then one in 97, which keeps the text short but reaches
    // those of four bytes. Surrogates are left out because UTF-8 has no form for them.
    for (char32_t character = 1; character < 0x110000; character += character < 0x3000 ? 1 : 97)
        if (character < 0xD800 || character > 0xDFFF) every += Text::FromCharacters({&character, 1});
    for (const std::string& text : {std::string(), std::string(15, 'a'), std::string(16, 'a'),
                                    std::string(R"({"name":"Zoë 王 🤼‍♀️ محمد"})"), every}) {
        std::string bytes = *FileEncryption::Encryption(text);
        // Padding adds at least one byte, so a text that fills its blocks gets one more: 15
        // letters give 16 bytes, 16 give 32, and the empty text gives 16.
        EXPECT_EQ(bytes.size(), 16 * (text.size() / 16 + 1));
        EXPECT_EQ(*FileEncryption::Decryption(bytes), text);
    }
    // 17 bytes are no whole number of blocks, and no bytes at all can't be the empty text, which
    // takes 16. Both give no value, which callers must tell from an empty save.
    EXPECT_FALSE(FileEncryption::Decryption(std::string(17, 'x')));
    EXPECT_FALSE(FileEncryption::Decryption(""));
}

TEST(StringIdentifier, FindsDecksAndScenes)
{
    EXPECT_EQ(StringIdentifier::Get_Path_PlayerDeck(false),
              "07_CardCollection/CharacterConfigs/Female/CharacterDecks/");
    EXPECT_EQ(SceneIdentifier::GetSceneString(eScene::ARENA_3), "Arena_Kravix");
    // Two arenas may share a scene, so a scene's name doesn't lead back to one enumerator.
    EXPECT_EQ(SceneIdentifier::GetSceneString(eScene::ARENA_4), "Arena_Kravix");
    EXPECT_EQ(SceneIdentifier::GetSceneString(eScene::ARENA_13), "Arena_Christmas");
    // Values outside the table, beyond its end or negative, must give an empty text and not be
    // used as an index.
    EXPECT_EQ(SceneIdentifier::GetSceneString(eScene::MAX), "");
    EXPECT_EQ(SceneIdentifier::GetSceneString(static_cast<eScene>(-1)), "");
}
