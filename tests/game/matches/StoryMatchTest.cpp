// Matches of the story: all fighters keep the health that the last match has left them.
#include "engine/base/Missing.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Storage.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/MatchSetUp.h"
#include "fight/flow/QuestMatch.h"
#include "game/StartedGame.h"
#include "game/matches/KilledWhileWinning.h"
#include "game/reports/HeardReports.h"
#include "modes/story/StoryModeProgressionData.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/Training.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/TeamSystem.h"
#include "support/Mishaps.h"

#include <gmock/gmock.h>

using testing::HasSubstr;
using testing::IsSupersetOf;

namespace {

Team& StoryTeam() { return PlayerData::Current().m_teamSystem->m_pveStoryTeam; }

/// Saves the team and reads it again, as if the game had been restarted.
void KeepAndReadTeam()
{
    const std::string kept = StoryTeam().Pack();
    StoryTeam().Reset();
    StoryTeam().LoadData(kept);
}

void BeginNextFight(const std::vector<int>& slots)
{
    std::vector<CharacterDetails*> fighters;
    for (const int slot : slots) fighters.push_back(StoryTeam().GetCharacterForSlot(slot));
    const auto story = StoryModeProgressionData::Current();
    const auto node = story->PrepareNode(story->m_currentNodeIndex);
    MatchSetUp{.mode = eGameMode::STORY_MODE,
               .progression = story,
               .episode = story->Episode(),
               .node = node,
               .players = MatchSetUp::ForFight(fighters)}
        .Begin();
    bool hasBegun = false;
    const Connection hears = LevelManager::OnFightStart.Connect([&] { hasBegun = true; });
    for (int frame = 0; frame < 3000 && !hasBegun; ++frame) UiPlayer::RunFrames();
    ASSERT_TRUE(hasBegun);
}

float PartLeft(int player) { return KRN::GetControlsScript(player)->m_healthManager->FactorHealth(); }

/// Ends the fight. The fighters keep these parts of their health.
void End(bool isWon, float ofPlayer, float ofOpponent)
{
    for (int player : {1, 2}) {
        HealthManager& health = *KRN::GetControlsScript(player)->m_healthManager;
        health.m_CurrentHealth = health.m_FullHealth * (player == 1 ? ofPlayer : ofOpponent);
    }
    const KRN::Player player = KRN::GetPlayer1(), opponent = KRN::GetPlayer2();
    isWon ? KRN::FireGameEnds(player, opponent) : KRN::FireGameEnds(opponent, player);
    UiPlayer::RunSeconds(1.0f);
    GameManager::m_instance->AttemptChangeState(eGameState::MENU, true);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::STORY));
}

}

using StoryMatch = GameTest;

TEST_F(StoryMatch, IsFoughtWithWhatTrainingGave)
{
    StartGame();
    const auto owned = PlayerData::Current().GetTopCharacters(1).front();
    CharacterDetails& titan = *owned->m_character;
    StoryTeam().SetCharacterForSlot(owned->m_character, 0);
    const float untrained = titan.m_Health;
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 10'000, "");
    PlayerData::Current().m_inventory->m_ItemsInventory.Add({eItemCategory::CHAR_LEVELUP_MATERIAL, 1, 0}, 9);
    Training(titan).Train(Training(titan).SuggestedUnits(), [](bool isPaid) { EXPECT_TRUE(isPaid); });
    BeginNextFight({0});
    EXPECT_GT(KRN::p1ControlsScript->m_CharacterDetailsRef->m_Health, untrained * 1.2f);
    EXPECT_GE(KRN::GetControlsScript(1)->m_healthManager->m_FullHealth, titan.m_Health);
}

TEST_F(StoryMatch, IsWonThoughSomebodyFailsWhoOnlyHearsOfIt)
{
    StartGame();
    StoryTeam().SetCharacterForSlot(PlayerData::Current().GetTopCharacters(1).front()->m_character, 0);
    ASSERT_NO_FATAL_FAILURE(BeginNextFight({0}));
    Mishaps::Expect();
    const Connection hears = LevelManager::OnMatchEnded.Connect([](double, bool) { ThrowMissing("a vendor"); });
    ASSERT_NO_FATAL_FAILURE(End(true, 1.0f, 0.0f));
    EXPECT_EQ(StoryModeProgressionData::Current()->m_currentWinStreak, 1);
    EXPECT_GT(PlayerData::Current().m_XpLevels.m_CurrentXp, 0);
}

static Json KeptOnDisk()
{
    EXPECT_TRUE(KeptFiles::Finish());
    return Json::Parse(Files::Read(Storage::PathOf("Preferences.json")).ValueOr("")).ValueOr(Json());
}

/// A defeat must be saved at once. Otherwise, players could end the program and try again.
TEST_F(StoryMatch, IsLostForGoodInTheSameMoment)
{
    StartGame();
    StoryTeam().SetCharacterForSlot(PlayerData::Current().GetTopCharacters(1).front()->m_character, 0);
    ASSERT_NO_FATAL_FAILURE(BeginNextFight({0}));
    const auto teams = [] { return PlayerData::Current().m_teamSystem->Pack(); };
    const std::string before = teams();
    Preferences::Save(); // saves now, so that the next usual write is some time away
    KRN::p2ControlsScript->EndFightWithVictory(false);
    UiPlayer::RunFrames(3);
    EXPECT_NE(teams(), before) << "the loser is exhausted";
    EXPECT_THAT(KeptOnDisk()["TeamSystem"].Text(), HasSubstr(teams()));
}

/// A win must be saved while the winner still celebrates, since many players close the game then.
TEST_F(StoryMatch, IsWonForGoodWhileTheWinnerStillCelebrates)
{
    StartGame();
    StoryTeam().SetCharacterForSlot(PlayerData::Current().GetTopCharacters(1).front()->m_character, 0);
    ASSERT_NO_FATAL_FAILURE(BeginNextFight({0}));
    const PlayerWallet& wallet = PlayerData::Current().m_wallet;
    const int64_t before = wallet.Cash();
    bool isOver = false;
    const Connection hears = KRN::OnGameEnds.Connect([&](auto*, auto*) { isOver = true; });
    KRN::p1ControlsScript->EndFightWithVictory(false);
    UiPlayer::RunSeconds(0.5f);
    ASSERT_FALSE(isOver);
    const int64_t won = wallet.Cash();
    EXPECT_GT(won, before);
    EXPECT_THAT(KeptOnDisk()["Wallet"].Text(), HasSubstr("|" + std::to_string(won) + "|"));
    EXPECT_TRUE(UiPlayer::RunUntil([&] { return isOver; }, 20.0f));
    EXPECT_EQ(wallet.Cash(), won) << "it pays once";
}

TEST_F(StoryMatch, LeadsToTheResultsThoughTheWayFails)
{
    struct Lost : QuestMatch
    {
        MatchOutcome HandleWin() override { ThrowMissing("its map"); }
    };
    StartGame();
    StoryTeam().SetCharacterForSlot(PlayerData::Current().GetTopCharacters(1).front()->m_character, 0);
    ASSERT_NO_FATAL_FAILURE(BeginNextFight({0}));
    ModeProgression::current = std::make_shared<Lost>();
    Mishaps::Expect();
    KRN::p1ControlsScript->EndFightWithVictory(false);
    EXPECT_TRUE(UiPlayer::RunUntil([] { return UIManager::GetStateGame() == UIManager::GameState::RESULTS; }, 20.0f));
}

TEST_F(StoryMatch, LeavesWoundsToTheNextOne)
{
    StartGame();
    int slot = 0;
    for (const auto& owned : PlayerData::Current().GetTopCharacters(2))
        StoryTeam().SetCharacterForSlot(owned->m_character, owned->m_character->m_IsMale ? 0 : 1), ++slot;
    ASSERT_EQ(slot, 2);

    // the third fight is for women
    for (int fights = 0; fights < 2; ++fights) StoryModeProgressionData::Current()->PassNode();
    const int man = 0, woman = 1;

    HeardReports heard;
    BeginNextFight({woman});
    EXPECT_EQ(PartLeft(1), 1.0f);
    const CharacterDetails& fighter = *KRN::p1ControlsScript->m_CharacterDetailsRef;
    EXPECT_EQ(CharacterAbilities::GetDynamicAbilities_Revamp(fighter).size(), 1u) << "the node gives her something";
    EXPECT_EQ(
        CharacterAbilities::GetDynamicAbilities_Revamp(*StoryTeam().GetCharacterForSlot(woman)->ForQuickMatch()).size(),
        0u);
    ASSERT_NO_FATAL_FAILURE(End(false, 0.0f, 0.3f));
    EXPECT_EQ(std::ranges::count(heard.TakeNames(), "PVE_Fight_End"), 1);
    EXPECT_EQ(StoryTeam().GetCharacterForSlot(woman)->m_CurrentHealth, 0.0f) << "she was beaten";
    StoryTeam().SetHealthForSlot(1.0e9f, woman); // revives the woman in this place

    BeginNextFight({woman});
    EXPECT_NEAR(PartLeft(2), 0.3f, 0.01f) << "the opponent has what she had left";
    ASSERT_NO_FATAL_FAILURE(End(true, 0.4f, 0.0f));
    KeepAndReadTeam();
    EXPECT_NEAR(StoryTeam().GetCharacterForSlot(woman)->m_CurrentHealthFactor, 0.4f, 0.01f);

    BeginNextFight({man, woman});
    EXPECT_EQ(PartLeft(2), 1.0f) << "somebody else waits there";
    ASSERT_NO_FATAL_FAILURE(End(true, 0.4f, 0.0f));
    EXPECT_EQ(StoryModeProgressionData::Current()->m_currentSeasonIndex, 1);
    EXPECT_THAT(heard.TakeNames(), IsSupersetOf({"PVE_Fight_Start", "PVE_Fight_End", "PVE_Fight_Reward_Others",
                                                 "PVE_Season_Reward_Others", "PVE_Season_End"}));
    EXPECT_FLOAT_EQ(StoryTeam().GetCharacterForSlot(woman)->ForQuickMatch()->m_CurrentHealthFactor, 1.0f);
}

// --- Killed at any moment

TEST_F(StoryMatch, DISABLED_WinsForEver)
{
    StartGame();
    KilledWhileWinning::Diary diary;
    diary.Tell("start", StoryModeProgressionData::Current()->m_currentWinStreak);
    for (;;) {
        StoryModeProgressionData& story = *StoryModeProgressionData::Current();
        if (story.CurrentRivalChoiceValid()) story.AssignRivalForNewSeason(0);
        PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(story.Mode()).AttemptRefillEnergy();
        ASSERT_TRUE(story.EnterNode(story.m_currentNodeIndex));
        const std::shared_ptr<EpisodeNode> node = story.PrepareNode(story.m_currentNodeIndex);
        node->m_nodeReward = node->m_nodeFightList.front().m_beltBonusReward = {};
        node->m_nodeFightList.front().m_reward = KilledWhileWinning::Chip();
        if (node->HasFight())
            GameManager::Manager<PlayerSaveData>()->Save(story.HandleWin().isUrgent, false, false);
        else
            story.PassNode();
        story.ResetProgressionPrev();
        UiPlayer::RunFrames();
        diary.Tell("won", StoryModeProgressionData::Current()->m_currentWinStreak);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
}

TEST_F(StoryMatch, KilledAtAnyMomentNothingIsPaidTwiceOrLost)
{
    KilledWhileWinning::Kill("StoryMatch.DISABLED_WinsForEver");
}

TEST_F(StoryMatch, ADamagedWayIsNoticedAndThePlayerCanGoOn)
{
    StartGame();
    const auto story = StoryModeProgressionData::Current();
    const std::string kept = story->Pack();
    StoryModeProgressionData again(story->StoryIndex(), story->Story());
    EXPECT_TRUE(again.Load(kept));
    EXPECT_EQ(again.Pack(), kept);
    for (size_t place = 0; place < kept.size(); ++place)
        for (char wrong : {'x', '0', '3', '9'}) {
            std::string damaged = kept;
            damaged[place] = wrong;
            StoryModeProgressionData other(story->StoryIndex(), story->Story()), next = other;
            other.Load(damaged);
            next.Load(other.Pack());
            EXPECT_TRUE(next.Episode() && next.GetNodePlayable(next.m_currentNodeIndex)) << damaged;
        }
    StoryModeProgressionData other(story->StoryIndex(), story->Story());
    EXPECT_FALSE(other.Load("0x" + kept));
}
