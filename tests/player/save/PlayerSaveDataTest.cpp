/*
 * Checks when the save packs its sections, which ones it takes, and what it loads if some are
 * damaged. The fixture registers four sections whose callbacks only note their key and keep a text
 * in m_values. A test marks changes, ends a frame through Packed, and compares the keys noted
 * meanwhile. Nothing is packed until Load has run and the UI counts as initialized, so most tests
 * load first. The later tests prepare files or preferences by hand and look at what arrives in
 * m_values.
 */
#include "player/save/PlayerSaveData.h"

#include "engine/data/Files.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Preferences.h"
#include "engine/data/Storage.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "player/save/PlayersHere.h"
#include "support/Frames.h"
#include "ui/framework/UIManager.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using enum eSave;

class Saving : public testing::Test
{
protected:
    Saving()
    {
        // Preferences outlive a test, so they are emptied before and after each one.
        Preferences::DeleteAll();
        GameManager::m_instance = &m_game;
        // The sections differ in what packs them. MY_PLAYER packs myPlayerData, which in turn
        // marks WALLET, so Wallet follows. TeamSystem waits for no mark of its own and goes along
        // with each save.
        m_game.Make<PlayerSaveData>(
            std::vector<PlayerSaveData::Section>{Section("myPlayerData", MY_PLAYER, WALLET), Section("Wallet", WALLET),
                                                 Section("AchSaveData", ACHIEVEMENT), Section("TeamSystem", NONE)});
        UIManager::SetInitializationComplete(true);
    }
    ~Saving() override
    {
        UIManager::SetInitializationComplete(false);
        // The game is a member of this fixture and ends with it, so the global pointer must not
        // outlive it.
        GameManager::m_instance = nullptr;
        Preferences::DeleteAll();
    }

    PlayerSaveData::Section Section(const std::string& key, eSave packedFor, eSave marks = NONE)
    {
        return {.key = key,
                .packedFor = packedFor,
                .marks = marks,
                .pack =
                    [this, key] {
                        m_packed.push_back(key);
                        // The flag is cleared as it is read, so just one packing of Wallet causes
                        // a change in the middle of a save.
                        if (key == "Wallet" && std::exchange(m_changesMeanwhile, false))
                            PlayerSaveData::MarkDirty(MY_PLAYER);
                        return Json(m_values[key]);
                    },
                .load =
                    [this, key](const Json& value) {
                        // The value is kept even if it is then refused, so a test can see which
                        // text was offered last.
                        m_values[key] = value.Text();
                        return value.Text() != "damaged";
                    }};
    }
    PlayerSaveData& Save() { return *GameManager::Manager<PlayerSaveData>(); }
    // Loading is a routine that needs an object to run on and frames to go on in. The host is
    // destroyed once it has ended.
    void Load()
    {
        auto& host = SceneObject::Create("Host").Add<Component>();
        RoutineHandle loading = host.StartRoutine(Save().Load());
        ASSERT_TRUE(RunFramesUntil([&] { return !loading.IsRunning(); }));
        host.Object().DestroyNow();
    }
    /// Ends a frame, and returns the sections that the save has packed at its end.
    std::vector<std::string> Packed(int season = 0)
    {
        m_packed.clear();
        Save().LateSaveStep(season);
        return m_packed;
    }

    GameManager m_game;
    std::map<std::string, std::string> m_values{{"Wallet", "10"}};
    std::vector<std::string> m_packed;
    bool m_changesMeanwhile = false;
};

TEST_F(Saving, PacksWhatWasMarked)
{
    PlayerSaveData::MarkDirty(WALLET);
    EXPECT_THAT(Packed(), IsEmpty()); // nothing is written before the old save was read
    Load();
    // The first save after loading has all sections, though only WALLET was marked.
    EXPECT_THAT(Packed(), ElementsAre("myPlayerData", "Wallet", "AchSaveData", "TeamSystem"));
    EXPECT_THAT(Packed(), IsEmpty());
    PlayerSaveData::MarkDirty(WALLET);
    EXPECT_THAT(Packed(), ElementsAre("Wallet", "TeamSystem"));
    PlayerSaveData::MarkDirty(MY_PLAYER | ACHIEVEMENT);
    EXPECT_THAT(Packed(), ElementsAre("myPlayerData", "Wallet", "AchSaveData", "TeamSystem"));
    m_changesMeanwhile = true;
    PlayerSaveData::MarkDirty(WALLET);
    // myPlayerData was marked while Wallet was being packed. Its own turn had passed by then, so
    // it has to wait for the next save.
    EXPECT_THAT(Packed(), ElementsAre("Wallet", "TeamSystem"));
    // causes the next save, which also has what changed while the last one was packed
    PlayerSaveData::MarkDirty(ACHIEVEMENT);
    EXPECT_THAT(Packed(), ElementsAre("myPlayerData", "Wallet", "AchSaveData", "TeamSystem"));
}

TEST_F(Saving, SharesAWriteInLaterSeasons)
{
    Load();
    PlayerSaveData::MarkDirty(WALLET);
    EXPECT_FALSE(Packed().empty());
    // With 2, two changes are held back in season 1 and the third is written together with them.
    // Season 0 doesn't wait, as the last change here shows.
    RemoteSwitches::Get().LocalSaveCounter = 2;
    for (int changes = 1; changes < 3; ++changes) {
        PlayerSaveData::MarkDirty(WALLET);
        EXPECT_THAT(Packed(1), IsEmpty());
    }
    PlayerSaveData::MarkDirty(ACHIEVEMENT);
    EXPECT_THAT(Packed(1), ElementsAre("Wallet", "AchSaveData", "TeamSystem"));
    PlayerSaveData::MarkDirty(WALLET);
    EXPECT_FALSE(Packed(0).empty());
    // The switches are shared with other tests, so they get their defaults back.
    RemoteSwitches::Get() = {};
}

/// An urgent change is written after its frame, with all other changes of that frame. Usually, several frames' changes
/// are written together.
TEST_F(Saving, LiesOnTheDiskAfterTheFrameWhereTheNextMomentMayBeTheLast)
{
    Preferences::Start();
    Load();
    // Waits for pending writes before it reads the file, so a value that is missing there was not
    // yet handed over. An unreadable file counts as an empty one.
    const auto kept = [] {
        EXPECT_TRUE(KeptFiles::Finish());
        return Json::Parse(Files::Read(Storage::PathOf("Preferences.json")).ValueOr("")).ValueOr(Json());
    };
    for (const char* cash : {"11", "12"}) {
        m_values["Wallet"] = cash;
        Save().SetDirty(WALLET, true, false);
        // Each section lies in the file as a text that is JSON itself, so 11 is compared with its
        // quotes.
        EXPECT_NE(kept()["Wallet"].Text(), Json(cash).Write());
        Loop::AfterDraw()();
        EXPECT_EQ(kept()["Wallet"].Text(), Json(cash).Write());
    }
}

TEST_F(Saving, WaitsUntilThePlayerIsKnown)
{
    Load();
    UIManager::SetInitializationComplete(false);
    PlayerSaveData::MarkDirty(WALLET);
    Save().Save(true, false, false);
    EXPECT_THAT(Packed(), IsEmpty());
    // The mark has outlasted the wait, so the save follows without a new change.
    UIManager::SetInitializationComplete(true);
    EXPECT_FALSE(Packed().empty());
}

TEST_F(Saving, WhatIsDamagedIsTakenFromTheCopyBefore)
{
    const std::string file = Storage::PathOf("Preferences.json");
    // One section can be parsed but is refused by its load callback, one isn't valid JSON, and
    // Wallet is whole. Only the first two may come from the previous copy: Wallet stays 25 and
    // doesn't fall back to 20.
    ASSERT_TRUE(Files::Write(file, R"({"myPlayerData": "\"damaged\"", "AchSaveData": "{", "Wallet": "\"25\""})"));
    ASSERT_TRUE(Files::Write(file + ".previous",
                             R"({"myPlayerData": "\"whole\"", "AchSaveData": "\"too\"", "Wallet": "\"20\""})"));
    Preferences::Load();
    Load();
    EXPECT_EQ(m_values["myPlayerData"], "whole");
    EXPECT_EQ(m_values["AchSaveData"], "too");
    EXPECT_EQ(m_values["Wallet"], "25");
}

TEST_F(Saving, ADamagedSaveIsNotReplacedByAnotherPlayers)
{
    // The file and its previous copy both belong to the sister. After the change to oak, that copy
    // is no replacement for his damaged section, though it has a whole one under the same key.
    const std::string file = Storage::PathOf("Preferences.json"), sisters = R"({"myPlayerData": "\"hers\""})";
    ASSERT_TRUE(Files::Write(file, sisters) && Files::Write(file + ".previous", sisters));
    ASSERT_TRUE(Storage::Write("players/oak.json", R"({"myPlayerData": "\"damaged\"", "Wallet": "\"25\""})"));
    Preferences::Load();
    PlayersHere::ChangeTo("oak");
    for (const char* then : {"at once", "at the next start"}) {
        Load();
        // The refused text itself is expected here. "hers" would mean that the other player's
        // section was taken. The second round reads the preferences again, so the first one must
        // not have stored anything else.
        EXPECT_EQ(m_values["myPlayerData"], "damaged") << then;
        EXPECT_EQ(m_values["Wallet"], "25") << then;
        Preferences::Load();
    }
}

TEST_F(Saving, ADamagedSectionCostsNoOther)
{
    Preferences::SetText("myPlayerData", "\"damaged\"");
    Preferences::SetText("AchSaveData", "{\"a"); // a section whose end is missing
    Preferences::SetText("Wallet", "\"25\"");
    Load();
    EXPECT_EQ(m_values["Wallet"], "25");
    EXPECT_TRUE(KeptFiles::Finish());
    int keptAside = 0;
    for (const std::string& file : Storage::List("damaged"))
        keptAside += file.starts_with("myPlayerData") || file.starts_with("AchSaveData");
    // Other tests may have left files in this folder, so there may be more than these two.
    EXPECT_GE(keptAside, 2);
}
