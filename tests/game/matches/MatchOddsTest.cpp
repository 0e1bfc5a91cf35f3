// How often a player wins, by level, skill and chosen match. For tuning the computer's opponents:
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
#include "fight/flow/QuestMatch.h"
#include "game/Newcomer.h"
#include "game/StartedGame.h"
#include "modes/events/EventManager.h"
#include "modes/events/PvEProgressionData.h"
#include "modes/story/StoryModeManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/Training.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/Warehouse.h"
#include "roster/master/OpponentChoice.h"
#include "roster/teams/TeamSystem.h"
#include "shop/StoreDataManager.h"
#include "shop/Till.h"
#include "support/Asked.h"
#include "support/Chances.h"

namespace {

struct Odds
{
    int wins = 0;
    float healthLeft = 0.0f; // sum of the winners' remaining health, as parts of their full health
    double seconds = 0.0;
};

/// Calls `plays` in each frame until the match ends. Returns false if it doesn't end within 5 minutes.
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

namespace {

/// The results of a player of that skill in matches of one against one.
Odds Play(float skill, Newcomer::Sense sense, eDifficulty difficulty, int level, int matches)
{
    Odds odds;
    for (int match = 0; match < matches; ++match) {
        Random::Start(static_cast<uint32_t>(match));
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = level; // takes back levels gained in earlier matches
        MatchChoice choice;
        choice.SetSize(1);
        choice.SetDifficulty(difficulty);
        choice.Begin();
        auto player = std::make_unique<Newcomer>(Newcomer::Device::Keys, skill, match, sense);
        EXPECT_TRUE(PlayMatch([&](int) { player->Play(); }, odds));
    }
    return odds;
}

}

/// Players who follow the fight's hints reverse specials, and only begin those that can't be reversed.
TEST_F(MatchOdds, PlayersWinWhoFollowTheHints)
{
    const int matches = Asked("MATCHES", 10);
    StartGame();
    EXPECT_GE(Play(0.3f, Newcomer::Sense::Good, eDifficulty::MEDIUM, 10, matches).wins, matches * 6 / 10);
}

TEST_F(MatchOdds, DISABLED_ByLevelAndSkill)
{
    using enum Newcomer::Sense;
    const int matches = Asked("MATCHES", 20);
    StartGame();
    for (const int level : {1, 2, 5, 10, 20}) {
        if (level != Asked("LEVEL", level)) continue;
        for (const eDifficulty difficulty : {eDifficulty::EASY, eDifficulty::MEDIUM, eDifficulty::HARD})
            for (const auto& [skill, sense] : {std::pair(0.2f, None), {0.6f, None}, {0.3f, Good}, {0.6f, Good}}) {
                if (!EnumText(difficulty).starts_with(Asked("DIFFICULTY", ""))) continue;
                const Odds odds = Play(skill, sense, difficulty, level, matches);
                std::cout << "level " << level << " " << EnumText(difficulty) << " skill " << skill
                          << (sense == Good ? " with the hints" : "") << ": won " << 100 * odds.wins / matches
                          << " %, winner's health "
                          << static_cast<int>(100.0f * odds.healthLeft / static_cast<float>(matches)) << " %, "
                          << static_cast<int>(odds.seconds / matches) << " s\n";
            }
    }
}

namespace {

/// The results of a player who presses these keys again and again, four a second, without looking at the fight. The
/// keys are those of the keyboard: with " jjko", the player blocks (blank), strikes three times (j, j, k) and tries a
/// special (o).
Odds PlayBlindly(const std::string& keys, eDifficulty difficulty, int level, int matches)
{
    static const std::map<char, Key> known{{' ', Key::Space}, {'j', Key::J}, {'k', Key::K}, {'l', Key::L},
                                           {'u', Key::U},     {'i', Key::I}, {'o', Key::O}, {'w', Key::W},
                                           {'s', Key::S},     {'q', Key::Q}};
    constexpr int framesOfKey = 15, framesHeld = 8;
    const bool needsPartner = keys.find('q') != std::string::npos;
    Odds odds;
    for (int match = 0; match < matches; ++match) {
        Random::Start(static_cast<uint32_t>(match));
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = level;
        MatchChoice choice;
        choice.SetSize(needsPartner ? 2 : 1);
        choice.SetDifficulty(difficulty);
        choice.Begin();
        Keyboard& keyboard = Input::Add<Keyboard>();
        const auto presses = [&](int frame) {
            const Key key = known.at(keys[static_cast<size_t>(frame / framesOfKey) % keys.size()]);
            if (frame % framesOfKey == 0) keyboard.Press(key);
            if (frame % framesOfKey == framesHeld) keyboard.Release(key);
        };
        EXPECT_TRUE(PlayMatch(presses, odds));
    }
    return odds;
}

}

/// Plays ten matches with each series of keys. The environment variable MATCHES=40 makes it 40.
TEST_F(MatchOdds, BlindlyPressedKeysLoseHardMatches)
{
    const int matches = Asked("MATCHES", 10);
    StartGame();
    for (const char* keys : {" jjko", "oiu", "l"})
        EXPECT_LE(PlayBlindly(keys, eDifficulty::HARD, 2, matches).wins, matches * 3 / 10) << keys;
}

/// Tags don't make up for looking at the fight.
TEST_F(MatchOdds, BlindlyPressedTagsLoseMediumMatches)
{
    const int matches = Asked("MATCHES", 10);
    StartGame();
    EXPECT_LE(PlayBlindly("jjq", eDifficulty::MEDIUM, 2, matches).wins, matches * 3 / 10);
}

/// Prints how often a player wins who never looks at the fight. If that were enough, nobody would learn to fight.
/// KEYS="jjko" LEVEL=2 DIFFICULTY=HARD plays only that case.
TEST_F(MatchOdds, DISABLED_WithKeysPressedBlindly)
{
    const int matches = Asked("MATCHES", 10), level = Asked("LEVEL", 0);
    const std::string only = Asked("KEYS", "");
    StartGame();
    for (const std::string keys : {" jjko", "j", "k", "l", "jjko", " j", "oiu", "jjq"})
        for (const int each : {2, 6, 10})
            for (const eDifficulty difficulty : {eDifficulty::EASY, eDifficulty::MEDIUM, eDifficulty::HARD}) {
                if ((level && each != level) || (!only.empty() && keys != only) ||
                    !EnumText(difficulty).starts_with(Asked("DIFFICULTY", "")))
                    continue;
                const Odds odds = PlayBlindly(keys, difficulty, each, matches);
                std::cout << "level " << each << " " << EnumText(difficulty) << " \"" << keys << "\": won "
                          << 100 * odds.wins / matches << " %, " << static_cast<int>(odds.seconds / matches) << " s\n";
            }
}

// --- On the story's way

namespace {

Team& StoryTeam() { return PlayerData::Current().m_teamSystem->m_pveStoryTeam; }

/// Begins the story with a new player's team.
std::shared_ptr<StoryModeProgressionData> BeginStory()
{
    StoryModeManager& stories = GameManager::m_instance->Make<StoryModeManager>();
    stories.Begin();
    StoryTeam().Reset();
    int slot = 0;
    for (const auto& owned : PlayerData::Current().GetTopCharacters(2))
        StoryTeam().SetCharacterForSlot(owned->m_character, slot++);
    return stories.GetStoryModeData();
}

/// Puts the player's money, items and wrestlers back to those of a new player.
void ForgetTraining()
{
    PlayerData& player = PlayerData::Current();
    player.m_wallet.Initialize();
    player.m_inventory->m_ItemsInventory.Clear();
    for (const auto& [key, owned] : player.m_ownedCharacters)
        owned->m_character->InitCharacterDetailsForRankAndLevel(0, 0);
}

/// Trains both fighters in turn, with what the story has given so far, and what the store sells for the cash.
void TrainTeam()
{
    for (bool isBetter = true; std::exchange(isBetter, false);)
        for (int slot : {0, 1}) {
            const Training training(*StoryTeam().GetCharacterForSlot(slot));
            const auto answer = [&](bool isPaid) { isBetter |= isPaid; };
            const std::optional<ItemInfo> missing = training.MissingItem();
            const StoreDataItem* gear = missing ? StoreDataManager::Current().GetStoreDataItem(*missing) : nullptr;
            if (training.CanPromote())
                training.Promote(answer);
            else if (!training.All().empty())
                training.Train({training.All().back()}, answer);
            else if (gear)
                Till::Buy(*gear, 1, answer);
        }
}

/// Returns those of the player's two fighters who may enter the fight. A beaten one is healed first.
std::vector<CharacterDetails*> FightersFor(const NodeFight& fight, int& heals)
{
    const eFightGender gender = fight.GetFightGender();
    std::vector<CharacterDetails*> fighters;
    for (int slot : {0, 1}) {
        CharacterDetails* member = StoryTeam().GetCharacterForSlot(slot);
        if (gender != eFightGender::MIX && member->m_IsMale != (gender == eFightGender::MALE)) continue;
        if (member->m_CurrentHealth <= 0.0f) {
            StoryTeam().SetHealthForSlot(member->m_Health, slot);
            ++heals;
        }
        fighters.push_back(StoryTeam().GetCharacterForSlot(slot));
    }
    return fighters;
}

}

/// How many tries each fight of the first three seasons takes (SEASONS=1: of the first season only). Some players never
/// train, others train whenever they can.
TEST_F(MatchOdds, DISABLED_InTheFirstSeasons)
{
    struct Fight
    {
        Odds odds;
        int tries = 0, heals = 0;
    };
    const int players = Asked("MATCHES", 10);
    const int seasons = Asked("SEASONS", 3);
    constexpr int mostFights = 60;
    StartGame();
    for (const auto& [skill, trains] : {std::pair(0.2f, false), {0.2f, true}, {0.6f, false}, {0.6f, true}}) {
        std::map<std::string, Fight> fights; // "2-3-6": season, episode and node
        for (int player = 0; player < players; ++player) {
            Random::Start(static_cast<uint32_t>(player));
            ForgetTraining();
            const std::shared_ptr<StoryModeProgressionData> story = BeginStory();
            for (int i = 0; i < mostFights && story->m_currentSeasonIndex < seasons; ++i) {
                const std::shared_ptr<EpisodeNode> node = story->PrepareNode(story->m_currentNodeIndex);
                if (!node->HasFight()) {
                    story->PassNode();
                    continue;
                }
                Fight& fight = fights[Text::Format("{0}-{1}-{2}", story->m_currentSeasonIndex + 1,
                                                   story->m_currentEpisodeIndex + 1, story->m_currentNodeIndex + 1)];
                ++fight.tries;
                if (trains) TrainTeam();
                MatchSetUp{.mode = eGameMode::STORY_MODE,
                           .progression = story,
                           .episode = story->Episode(),
                           .node = node,
                           .players = MatchSetUp::ForFight(FightersFor(node->m_nodeFightList.front(), fight.heals))}
                    .Begin();
                auto hands = std::make_unique<Newcomer>(Newcomer::Device::Keys, skill, player);
                ASSERT_TRUE(PlayMatch([&](int) { hands->Play(); }, fight.odds, UIManager::MenuState::STORY));
            }
        }
        for (const auto& [name, fight] : fights)
            std::cout << "skill " << skill << (trains ? " trained, " : ", ") << name << ": won " << fight.odds.wins
                      << " of " << fight.tries << ", healed " << fight.heals << " before, "
                      << static_cast<int>(fight.odds.seconds / fight.tries) << " s\n";
    }
}

/// Gives the player a team whose wrestlers all have that many stars and that rank.
static void GiveTeam(eRarity stars, int rank)
{
    using enum eCharacterNames;
    PlayerData& player = PlayerData::Current();
    for (const eCharacterNames name : {Titan, Falcon, Oak, Comet, Granite}) {
        player.AddedCharactersToOwnedList(name, stars, 1, "");
        player.GetOwnedCharacterDetails(name, stars)->InitCharacterDetailsForRankAndLevel(rank, 4);
    }
}

/// The first difficulty of each event and campaign, for a player with an untrained beginner's team. EVENT=CageNight
/// plays only that event; STARS=STAR_5 RANK=2 DIFFICULTY=2 plays the last difficulty with a team of the third week.
/// Also prints the chances that other tests use in place of real fights.
TEST_F(MatchOdds, DISABLED_InTheFirstDifficulties)
{
    const int matches = Asked("MATCHES", 10);
    const std::string only = Asked("EVENT", "");
    StartGame();
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 3;
    if (const char* stars = std::getenv("STARS")) GiveTeam(EnumFrom<eRarity>(stars).value(), Asked("RANK", 0));
    const int difficulty = Asked("DIFFICULTY", 0);
    for (const auto& event : EventManager::Current().All()) {
        event->SetGroup(event->GetGroupForEvent());
        event->SequentialDifficulty = false;
        const auto way = PvEProgressionData::Of(event);
        if (!way || !event->league->id.starts_with(only)) continue;
        event->league->SetStatus(QV_LeagueStatus::Started); // opens the event for the duration of this test
        event->bIsSelected = true;
        PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 1000, "");
        way->EnterDifficulty(difficulty, [](bool isThere) { ASSERT_TRUE(isThere); });
        for (const EpisodeNode& written : way->Episode()->GetDifficulty(difficulty)->Nodes) {
            if (!written.HasFight()) continue;
            Odds odds;
            double expected = 0.0;
            for (int match = 0; match < matches; ++match) {
                Random::Start(static_cast<uint32_t>(match));
                const std::shared_ptr<EpisodeNode> node = way->PrepareNode(written.m_id);
                expected += Chances::In(node->m_nodeFightList.front(), *way, event->modeData) / matches;
                std::vector<CharacterDetails*> fighters;
                for (const auto& owned : PlayerData::Current().GetTopCharacters(99)) {
                    CharacterDetails& member = *owned->m_character;
                    member.SetCurrentHealth(member.m_Health);
                    const bool fits = Chances::LetsIn(node->m_nodeFightList.front(), event->modeData, member);
                    if (fits && fighters.size() < 2) fighters.push_back(&member);
                }
                MatchSetUp{.mode = event->mode,
                           .episode = way->Episode(),
                           .node = node,
                           .players = MatchSetUp::ForFight(fighters)}
                    .Begin();
                auto player = std::make_unique<Newcomer>(Newcomer::Device::Keys, match % 2 ? 0.6f : 0.2f, match);
                ASSERT_TRUE(PlayMatch([&](int) { player->Play(); }, odds, UIManager::MenuState::EVENTS));
            }
            std::cout << event->league->id << ", node " << written.m_id + 1 << ": won " << 100 * odds.wins / matches
                      << " %, expected " << static_cast<int>(100.0 * expected) << " %, "
                      << static_cast<int>(odds.seconds / matches) << " s\n";
        }
    }
}

// --- By ratings

/// A fight against an opponent with this part of the player's rating. `difficulty`: how well the computer plays, in
/// percent.
static MatchSetUp MeetWithPart(float part, int difficulty, int match)
{
    using enum eCharacterNames;
    constexpr std::array rivals{Polar, Baker, Walrus, Oak};
    const eCharacterNames rival = rivals[static_cast<size_t>(match) % rivals.size()];
    const auto player = PlayerData::Current().GetTopCharacters(1).front()->m_character->ForQuickMatch();
    const CharacterDetails* original = Warehouse::Current().m_CharMasterCollection.GetCharacter(rival, eRarity::STAR_5);
    auto node = std::make_shared<EpisodeNode>();
    node->m_nodeType = eNodeType::FIGHT_REWARD;
    NodeFight& fight = node->m_nodeFightList.front();
    fight.SetDifficulty(difficulty);
    fight.m_opponentList.push_back(
        OpponentData::Of(MakeWithRating(*original, part * player->m_CharRating), difficulty));
    fight.SetFightType(0, 0);
    return {.mode = eGameMode::QUEST,
            .progression = std::make_shared<QuestMatch>(),
            .episode = std::make_shared<EpisodeData>(),
            .node = node,
            .players = {player}};
}

/// How often the player wins, by the opponent's rating and difficulty. Also prints the chances that other tests use in
/// place of real fights.
TEST_F(MatchOdds, DISABLED_ByRatingAndDifficulty)
{
    const int matches = Asked("MATCHES", 12);
    StartGame();
    XpLevels& levels = PlayerData::Current().m_XpLevels;
    levels.AddXp(static_cast<int>(levels.GetXpRequired(1, 12)));
    GiveTeam(eRarity::STAR_5, 2);
    for (const float skill : {0.2f, 0.6f})
        for (const int difficulty : {10, 30, 50, 75})
            for (const float part : {0.5f, 0.7f, 0.85f, 1.0f, 1.2f, 1.5f}) {
                Odds odds;
                double expected = 0.0;
                for (int match = 0; match < matches; ++match) {
                    Random::Start(static_cast<uint32_t>(match));
                    const MatchSetUp setUp = MeetWithPart(part, difficulty, match);
                    const OpponentData& rival = setUp.node->m_nodeFightList.front().m_opponentList.front();
                    expected += Chances::By(difficulty, Chances::StrengthOf(*setUp.players.front()),
                                            Chances::StrengthOf(*rival.m_characterDetails)) /
                                matches;
                    setUp.Begin();
                    auto player = std::make_unique<Newcomer>(Newcomer::Device::Keys, skill, match);
                    ASSERT_TRUE(PlayMatch([&](int) { player->Play(); }, odds));
                }
                std::cout << "skill " << skill << " against " << difficulty << " % and " << part
                          << " of the player's rating: won " << 100 * odds.wins / matches << " %, expected "
                          << static_cast<int>(100.0 * expected) << " %, " << static_cast<int>(odds.seconds / matches)
                          << " s\n";
            }
}
