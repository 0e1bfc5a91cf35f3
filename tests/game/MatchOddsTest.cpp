// How often a person wins, by his level, his skill and the match that he chooses. A proof for whoever tunes the
// computer:
//
//     MATCHES=40 build/game_tests --gtest_also_run_disabled_tests --gtest_filter=MatchOdds.*
#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/MatchChoice.h"
#include "fight/flow/MatchSetUp.h"
#include "game/Newcomer.h"
#include "game/StartedGame.h"
#include "modes/story/StoryModeManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/teams/TeamSystem.h"

namespace {

struct Odds
{
    int wins = 0;
    float healthLeft = 0.0f; // of the winner
    double seconds = 0.0;
};

/// What he does in a frame, until the match ends. False when it doesn't.
template <class Plays>
bool PlayMatch(Plays plays, Odds& odds, UIManager::MenuState returnsTo = UIManager::MenuState::HOME)
{
    bool hasEnded = false;
    const Connection end = LevelManager::OnMatchEnded.Connect([&](double, bool hasWon) {
        hasEnded = true;
        odds.wins += hasWon;
        odds.healthLeft += KRN::GetControlsScript(hasWon ? 1 : 2)->m_healthManager->FactorHealth();
    });
    for (int frame = 0; !hasEnded && frame < 60 * 300; ++frame, odds.seconds += 1.0 / 60.0) {
        plays(frame);
        UiPlayer::RunFrames();
    }
    Input::RemoveAll();
    GameManager::m_instance->AttemptChangeState(eGameState::MENU, false);
    return hasEnded && RunUntilMenu(returnsTo);
}

}

using MatchOdds = GameTest;

TEST_F(MatchOdds, DISABLED_ByLevelAndSkill)
{
    const int matches = std::getenv("MATCHES") ? std::atoi(std::getenv("MATCHES")) : 20;
    StartGame();
    XpLevels& levels = PlayerData::Current().m_XpLevels;
    for (const int level : {1, 3, 5, 7, 10}) {
        for (const eDifficulty difficulty : {eDifficulty::EASY, eDifficulty::MEDIUM, eDifficulty::HARD})
            for (const float skill : {0.2f, 0.6f}) {
                Odds odds;
                for (int match = 0; match < matches; ++match) {
                    Random::Start(static_cast<uint32_t>(match));
                    levels.m_CurrentXpLevel = level; // whatever he has won meanwhile
                    MatchChoice choice;
                    choice.SetDifficulty(difficulty);
                    choice.Begin();
                    auto player = std::make_unique<Newcomer>(Newcomer::Device::Keys, skill, match);
                    ASSERT_TRUE(PlayMatch([&](int) { player->Play(); }, odds));
                }
                std::cout << "level " << level << " " << EnumText(difficulty) << " skill " << skill << ": won "
                          << 100 * odds.wins / matches << " %, winner's health "
                          << static_cast<int>(100.0f * odds.healthLeft / static_cast<float>(matches)) << " %, "
                          << static_cast<int>(odds.seconds / matches) << " s\n";
            }
    }
}

/// Whoever has found one button that wins plays no other one.
TEST_F(MatchOdds, DISABLED_WithOneKey)
{
    const int matches = std::getenv("MATCHES") ? std::atoi(std::getenv("MATCHES")) : 10;
    StartGame();
    for (const int level : {2, 6})
        for (const Key key : {Key::J, Key::K, Key::L}) {
            Odds odds;
            for (int match = 0; match < matches; ++match) {
                Random::Start(static_cast<uint32_t>(match));
                PlayerData::Current().m_XpLevels.m_CurrentXpLevel = level;
                MatchChoice().Begin();
                Keyboard& keyboard = Input::Add<Keyboard>();
                const auto presses = [&](int frame) {
                    if (frame % 24 == 0) keyboard.Press(key);
                    if (frame % 24 == 12) keyboard.Release(key);
                };
                ASSERT_TRUE(PlayMatch(presses, odds));
            }
            std::cout << "level " << level << " " << EnumText(key) << " alone: won " << 100 * odds.wins / matches
                      << " %, " << static_cast<int>(odds.seconds / matches) << " s\n";
        }
}

/// A new player with the team that he begins with: how often he wins each fight of his first episodes, and how often he
/// gets through an episode with what he finds on the way.
TEST_F(MatchOdds, DISABLED_InTheFirstEpisodes)
{
    const int players = std::getenv("MATCHES") ? std::atoi(std::getenv("MATCHES")) : 10;
    StartGame();
    for (const float skill : {0.2f, 0.6f}) {
        std::map<std::string, Odds> odds;
        std::map<std::string, int> tries;
        for (int player = 0; player < players; ++player) {
            Random::Start(static_cast<uint32_t>(player));
            StoryModeManager& stories = GameManager::m_instance->Make<StoryModeManager>();
            stories.Begin();
            Team& team = PlayerData::Current().m_teamSystem->m_pveStoryTeam;
            team.Reset();
            int slot = 0;
            for (const auto& owned : PlayerData::Current().GetTopCharacters(2))
                team.SetCharacterForSlot(owned->m_character, slot++);
            const std::shared_ptr<StoryModeProgressionData> story = stories.GetStoryModeData();
            for (int fights = 0; fights < 12 && story->m_currentSeasonIndex < 2 &&
                                 story->m_currentEpisodeIndex + 2 * story->m_currentSeasonIndex < 3;) {
                const std::shared_ptr<EpisodeNode> node = story->PrepareNode(story->m_currentNodeIndex);
                if (!node->HasFight()) {
                    story->PassNode();
                    continue;
                }
                const std::string name = Text::Format("{0}-{1}-{2}", story->m_currentSeasonIndex + 1,
                                                      story->m_currentEpisodeIndex + 1, story->m_currentNodeIndex + 1);
                const eFightGender gender = node->m_nodeFightList.front().GetFightGender();
                const auto find = [&] {
                    std::vector<CharacterDetails*> fighters;
                    for (int i = 0; i < 2; ++i)
                        if (CharacterDetails* member = team.GetCharacterForSlot(i);
                            gender == eFightGender::MIX || member->m_IsMale == (gender == eFightGender::MALE))
                            fighters.push_back(member);
                    return fighters;
                };
                std::vector<CharacterDetails*> fighters = find();
                if (std::ranges::any_of(fighters,
                                        [](const CharacterDetails* it) { return it->m_CurrentHealth <= 0.0f; })) {
                    for (int i = 0; i < 2; ++i) team.SetHealthForSlot(1.0e9f, i); // he buys a kit
                    fighters = find();
                    ++tries["kits before " + name];
                }
                MatchSetUp{.mode = eGameMode::STORY_MODE,
                           .progression = story,
                           .episode = story->Episode(),
                           .node = node,
                           .players = MatchSetUp::ForFight(fighters)}
                    .Begin();
                ++tries[name];
                ++fights;
                auto hands = std::make_unique<Newcomer>(Newcomer::Device::Keys, skill, player);
                ASSERT_TRUE(PlayMatch([&](int) { hands->Play(); }, odds[name], UIManager::MenuState::STORY));
            }
        }
        for (const auto& [name, count] : tries)
            std::cout << "skill " << skill << " " << name << ": " << count << " times, won " << odds[name].wins
                      << ", winner's health "
                      << static_cast<int>(100.0f * odds[name].healthLeft / static_cast<float>(count)) << " %, "
                      << odds[name].seconds / count << " s\n";
    }
}
