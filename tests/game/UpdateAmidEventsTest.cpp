// An update in the midst of events, seasons and messages: the player goes on as with the version before. Nothing is
// paid twice, and nothing that was due is lost.
#include "engine/data/Files.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Storage.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "game/ManyDays.h"
#include "modes/story/StoryModeManager.h"
#include "player/inbox/PlayerInbox.h"
#include "player/inventory/PlayerInventory.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/TutorialProgressionData.h"
#include "support/GameProcess.h"

#include <fstream>
#include <gmock/gmock.h>
#include <set>

namespace {

constexpr int64_t updated = 1'798'000'000 + 5 * 86'400; // the time at which the save was written

class UpdateAmidEvents : public ManyDays
{
protected:
    /// The player's money and levels, and the unread messages in the inbox.
    static std::string Possessions()
    {
        const PlayerData& player = PlayerData::Current();
        std::vector<std::string> letters;
        for (const auto& message : PlayerInbox::Current().GetMessages())
            if (!message->m_isVisited)
                letters.push_back(message->m_RefRewardMsg.uniqueIdForDev + "=" + message->m_RefRewardMsg.rewardData);
        std::ranges::sort(letters);
        return Text::Format("{0} | level {1} | {2}", player.m_wallet.Pack(), player.m_XpLevels.Pack(),
                            Text::Join(letters, " "));
    }
};

}

/// Plays until the moment of an update, and writes the save with which the test below begins. Run it with the version
/// from before the update.
TEST_F(UpdateAmidEvents, DISABLED_PlaysUntilThen)
{
    StartGame();
    GameManager::Manager<TutorialProgressionData>()->SetTutorialComplete(eTutorial::UPGRADE_1);
    XpLevels& levels = PlayerData::Current().m_XpLevels;
    levels.m_CurrentXpLevel = std::max(levels.m_CurrentXpLevel, 20);
    const int64_t begun = now;
    for (int days = 2; days <= 5; ++days) {
        StartAgainAt(begun + days * day);
        PlayEvents(60.0 * days);
        if (days % 2 == 0) ClaimAll();
        const PlayerInbox::Messages waiting = PlayerInbox::Current().GetMessages();
        for (size_t i = 0; i < waiting.size(); i += 2) PlayerInbox::Current().Claim({waiting[i]});
        if (days != 4) continue;
        const auto tour = StoryModeManager::Current().GetStoryModeData(0);
        for (int way = 0; tour && way < 4; ++way) {
            tour->MoveTo({.episode = 0});
            WalkThrough(*tour);
            tour->ResetProgressionPrev();
        }
    }
    UiPlayer::RunSeconds(1.0f);
    GameManager::m_instance->OnQuit();
    EXPECT_TRUE(KeptFiles::Finish());
}

TEST_F(UpdateAmidEvents, DISABLED_GoesOn)
{
    now = updated;
    StartGame();
    std::ofstream said(Storage::PathOf("said"));
    for (const int days : {0, 0, 1, 2, 4, 8, 9, 16, 40}) {
        StartAgainAt(updated + days * day + 600);
        said << days << ": " << Possessions() << std::endl;
        ClaimAll();
        PlayerInbox::Current().Claim(PlayerInbox::Current().GetMessages());
        if (days < 2) PlayEvents(10.0);
        said << days << " claimed: " << Possessions() << std::endl;
    }
    UiPlayer::RunSeconds(1.0f);
}

TEST_F(UpdateAmidEvents, DISABLED_ComesBack)
{
    now = updated + 600;
    StartGame();
    UiPlayer::RunSeconds(2.0f);
    std::ofstream(Storage::PathOf("said")) << Possessions();
}

/// A game from before the ledger of paid rewards has taken over a later save, and has dropped the ledger. Without a
/// server that could bring it back, all that the player had reached counts as paid.
TEST(Updates, PayNothingAnewWhereAnOlderGameHasDroppedTheLedger)
{
    const auto possessions = [](const Json& save) {
        const TemporaryFolder data;
        EXPECT_TRUE(Files::Write(data / "Preferences.json", save.Write()));
        EXPECT_EQ(GameProcess("UpdateAmidEvents.DISABLED_ComesBack", data.Path()).Wait(), 0);
        return Files::Read(data / "said").ValueOr("");
    };
    Json save = Json::Parse(Files::Read("tests/game/update/27.002.1137.json").ValueOr("")).ValueOr({});
    const std::vector<std::string> whole = Text::Split(possessions(save), " | ");
    ASSERT_TRUE(save.Remove(RewardLedger::saveKey));
    const std::vector<std::string> without = Text::Split(possessions(save), " | ");
    ASSERT_EQ(whole.size(), 3u);
    EXPECT_NE(whole[2], "") << "some letters wait to be claimed";
    EXPECT_THAT(without, testing::ElementsAre(whole[0], whole[1], "")) << "but nobody knows which";
}

TEST(Updates, InTheMidstOfEventsPayNothingTwiceAndLoseNothing)
{
    const std::string folder = "tests/game/update/";
    const TemporaryFolder data;
    ASSERT_TRUE(Files::Write(data / "Preferences.json", Files::Read(folder + "Preferences.json").ValueOr("")));
    EXPECT_EQ(GameProcess("UpdateAmidEvents.DISABLED_GoesOn", data.Path()).Wait(), 0);
    // two texts for each start of the game: what the player has, and what the player has after claiming everything
    std::vector<std::string> said;
    for (const std::string& line : Text::SplitWithoutEmpty(Files::Read(data / "said").ValueOr(""), "\n"))
        said.push_back(line.substr(line.find(": ") + 2));
    ASSERT_EQ(said.size(), 18u);
    EXPECT_EQ(said[0] + "\n", Files::Read(folder + "possessions.txt").ValueOr(""))
        << "the new version pays nothing anew";
    EXPECT_NE(said[1], said[0]) << "what was due can be claimed";
    EXPECT_EQ(said[2], said[1]) << "once";

    std::vector<std::string> places; // places in events for which the player was paid, over the whole time
    for (size_t start = 0; start < said.size(); start += 2)
        for (const std::string& letter : Text::SplitWithoutEmpty(said[start].substr(said[start].rfind("| ") + 2), " "))
            places.push_back(letter.substr(0, letter.find('=')));
    EXPECT_GT(places.size(), 2u) << "events that ran then have ended since";
    EXPECT_EQ(std::set(places.begin(), places.end()).size(), places.size()) << testing::PrintToString(places);
}
