/*
 * Checks the stores for small values: how types convert when read, what reaches the file, and when
 * the fallback is used. The fallbacks are mostly 9 or another value that was never stored, so that
 * a failed read can be told from a real one. The last test covers a cooldown measured from a given
 * time.
 */
#include "engine/data/Files.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/scene/Loop.h"
#include "services/platform/QVEngineManager.h"
#include "services/utilities/CoolDown.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "services/utilities/QVPlayerPref.h"
#include "services/utilities/QVPref.h"
#include "services/utilities/Util.h"

#include <gmock/gmock.h>

// The frame and Finish come first so that the file has caught up with the values set before.
// Reading it directly then tests the saved data, not what is in memory.
static PrefValues SavedValues()
{
    Loop::Frame(0.01f);
    EXPECT_TRUE(KeptFiles::Finish());
    std::string path = QVEngineManager::GetQVPluginsDataFolderPath() + "/QVPlayerPref.bin";
    return {.all = *Util::ReadObjectFromStorage<PrefValues::Dictionary>(path)};
}

TEST(QVPlayerPref, ValuesKeepTheirTypeInMemoryAndInTheFile)
{
    EXPECT_FALSE(QVPlayerPref::HasKey("x"));
    QVPlayerPref::SetInt("three", 3);
    QVPlayerPref::SetFloat("part", 0.1f);
    QVPlayerPref::SetLong("big", int64_t{1} << 60);
    QVPlayerPref::SetString("yes", "tRuE");
    QVPlayerPref::SetString("word", "hello");
    // A literal is a pointer, which C++ would also convert to a bool; it has to be kept as text.
    QVPlayerPref::PutValue("literal", "text");
    // A null value counts as present but reads as the fallback. The empty key in the next line
    // isn't stored at all.
    QVPlayerPref::PutValue("nothing", {});
    QVPlayerPref::SetInt("", 1);
    PrefValues saved = SavedValues();
    for (const PrefValues* values : {&saved}) {
        // Few types convert: the int 3 can be read as int, double or text, but as long or float it
        // gives the fallback. Likewise the long 2^60 isn't cut down to an int, and text reads as a
        // bool in any mix of cases.
        EXPECT_EQ(values->GetInt("three", 9), 3);
        EXPECT_EQ(values->GetDouble("three", 9), 3.0);
        EXPECT_EQ(values->GetString("three", ""), "3");
        EXPECT_EQ(values->GetLong("three", 9), 9);
        EXPECT_EQ(values->GetFloat("three", 9), 9.0f);
        EXPECT_EQ(values->GetFloat("part", 9), 0.1f);
        EXPECT_EQ(values->GetString("part", ""), "0.1");
        EXPECT_EQ(values->GetLong("big", 9), int64_t{1} << 60);
        EXPECT_EQ(values->GetInt("big", 9), 9);
        EXPECT_TRUE(values->GetBool("yes", false));
        EXPECT_EQ(values->GetInt("word", 9), 9);
        EXPECT_EQ(values->GetString("literal", ""), "text");
        EXPECT_EQ(values->GetInt("nothing", 9), 9);
        EXPECT_TRUE(values->Has("nothing"));
        EXPECT_FALSE(values->Has(""));
    }
    EXPECT_EQ(QVPlayerPref::GetInt("three", 9), 3);
}

TEST(QVPlayerPref, DeletesEveryKeyThatContainsAText)
{
    for (const char* key : {"42_isNew", "isNew_7", "42_isnew"}) QVPlayerPref::SetBool(key, true);
    QVPlayerPref::DeleteAllKeyIfContains("isNew");
    // The match may be anywhere in the key but respects case, so two of the three keys go and
    // "42_isnew" stays.
    EXPECT_EQ(SavedValues().all.size(), 1u);
    EXPECT_TRUE(QVPlayerPref::HasKey("42_isnew"));
    QVPlayerPref::DeleteAll();
    EXPECT_TRUE(SavedValues().all.empty());
}

TEST(QVPref, NumbersComeBackAsLongsAndDoubles)
{
    TemporaryFolder folder;
    std::string path = folder / "cache/Images.json";
    {
        QVPref pref(path);
        pref.SetInt("count", 3);
        pref.SetFloat("age", 0.5f);
        pref.SetString("name", "x");
        pref.SetBool("old", true);
        pref.DeleteKey("old");
        EXPECT_EQ(pref.GetFloat("age", 9), 0.5f);
    }
    ASSERT_TRUE(KeptFiles::Finish());
    // The keys come out in alphabetical order, not in the order they were set, and the deleted one
    // leaves no trace.
    EXPECT_EQ(*Files::Read(path), R"({"age":0.5,"count":3,"name":"x"})");
    QVPref pref(path);
    EXPECT_EQ(pref.GetInt("count", 9), 3);
    EXPECT_EQ(pref.GetLong("count", 9), 3);
    // JSON doesn't keep the type float: 0.5 comes back as a double, and GetFloat gives its
    // fallback although it worked before the reload. The whole number can still be read as int and
    // as long.
    EXPECT_EQ(pref.GetFloat("age", 9), 9.0f);
    EXPECT_EQ(pref.GetString("name", ""), "x");

    ASSERT_TRUE(Files::Write(path, "damaged"));
    EXPECT_TRUE(QVPref(path).HasKey("count")) << "the copy from before serves";
    EXPECT_EQ(*Files::Read(path + ".damaged"), "damaged") << "nothing written later destroys it";
}

TEST(PlayerPrefsManager, KeepsBooleansAsOneAndZero)
{
    PlayerPrefsManager::SetInt("two", 2);
    // A stored 2 isn't 1 and so reads as false; the fallback true counts just for a missing key.
    EXPECT_FALSE(PlayerPrefsManager::GetBool("two", true));
    EXPECT_TRUE(PlayerPrefsManager::GetBool("missing", true));
    PlayerPrefsManager::SetBool("on", true);
    EXPECT_EQ(PlayerPrefsManager::GetInt("on", 0), 1);
    PlayerPrefsManager::SetObject("list", std::vector<int>{1, 2});
    EXPECT_EQ(PlayerPrefsManager::GetObject<std::vector<int>>("list"), (std::vector<int>{1, 2}));
    EXPECT_TRUE(PlayerPrefsManager::GetObject<std::vector<int>>("none").empty());
}

TEST(CoolDown, IsOverInTimeWhateverTheClockDoes)
{
    // The wait is over once 60 have passed since Begin: 1059 is 59 later and too early, 1060 is
    // enough. A time before the beginning also ends it, or a clock set back would prolong the
    // wait.
    constexpr CoolDown offers{"OFFERS_CAME", 60};
    EXPECT_TRUE(offers.IsOver(1000)) << "none has come yet";
    offers.Begin(1000);
    EXPECT_FALSE(offers.IsOver(1059));
    EXPECT_TRUE(offers.IsOver(1060));
    EXPECT_TRUE(offers.IsOver(900)) << "the clock was set back";
}
