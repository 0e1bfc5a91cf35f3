// Failures of the server, the disk and the clock: the player still reaches the home menu, can fight, and keeps
// everything owned. For the large proof: tools/proof.
#include "engine/data/DateTime.h"
#include "engine/data/Files.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Resources.h"
#include "engine/data/Storage.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/LevelManager.h"
#include "fight/hud/results/ResultsScreen.h"
#include "fight/kinds/eButton.h"
#include "game/StartedGame.h"
#include "items/tables/Boosts.h"
#include "player/PlayerData.h"
#include "player/calendars/QV_DailyReward.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/talents/TalentTreeManager.h"
#include "screens/home/PanelMenuHome.h"
#include "screens/home/PanelPopupMatch.h"
#include "services/utilities/ServiceSettings.h"
#include "support/Altered.h"
#include "support/Asked.h"
#include "support/Frames.h"
#include "support/GameProcess.h"
#include "support/Mishaps.h"
#include "support/servers/RemoteDataServer.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PopupManager.h"

#include <random>
#include <unistd.h>

namespace {

using UiPlayer::RunUntil;

/// Closes every popup that is shown at the start.
void CloseAllPopups()
{
    // seconds for which the player looks at a popup: the daily gifts are only handed over a moment after their popup
    // has opened
    constexpr float aLook = 2.5f;
    UiPlayer::RunSeconds(aLook);
    for (int i = 0; i < 30 && PopupManager::GetInstance()->GetPopupActive(); ++i) {
        UIManager::GetInstance()->OnInput_Back();
        UiPlayer::RunSeconds(aLook);
    }
}

/// Fights a match: from the menu's button to the results, and home again.
void Fight()
{
    bool hasStarted = false;
    Connection start = LevelManager::OnFightStart.Connect([&] { hasStarted = true; });
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuHome>(), "buttonFight");
    UiPlayer::RunSeconds(0.5f);
    auto choice = PopupManager::GetInstance()->GetPopup<PanelPopupMatch>();
    ASSERT_TRUE(choice) << "nobody to fight with";
    UiPlayer::Click(*choice, "buttonCenter");
    ASSERT_TRUE(RunUntil([&] { return hasStarted; }, 60.0f)) << "the match doesn't begin";
    TindraRandomAI::Of(2)->DisableAIDecisions(true);
    const auto strikes = [frame = 0]() mutable {
        if (++frame % 20 == 0)
            Decisions::AddPress(1, KRN::p1ControlsScript->normalizedDistance > 0.2f ? eButton::DASH_FORWARD
                                                                                    : eButton::TAP);
        return KRN::GetControlsScript(2)->m_healthManager->FactorHealth() < 1.0f;
    };
    ASSERT_TRUE(RunUntil(strikes, 60.0f)) << "no blow lands";
    KRN::SetTimer(0.5f);
    ASSERT_TRUE(RunUntil([] { return UIManager::GetStateGame() == UIManager::GameState::RESULTS; }, 90.0f))
        << "the match doesn't end";
    UiPlayer::RunSeconds(3.0f);
    UiPlayer::Click(*Scenes::FindComponent<ResultsScreen>(), "buttonMenu");
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME)) << "no way home";
}

}

using HardTimes = GameTest;

/// One day of a player's life, with the server whose address was given to this process.
TEST_F(HardTimes, DISABLED_GetsHomeAndFights)
{
    using enum UIManager::MenuState;
    alarm(300);
    HomeGreetings::greets = true;
    StartGame(GameProcess::Argument());
    CloseAllPopups();
    for (UIManager::MenuState place : {SQUAD, LOOT, STORE, HOME}) {
        UIManager::OnMenuUITransitionEvent(place);
        UiPlayer::RunSeconds(1.0f);
    }
    CloseAllPopups();
    if (!HasFatalFailure()) Fight();
}

TEST_F(HardTimes, AServerThatIsAwayIsToldWhileTheGameLoads)
{
    ServiceSettings::backendInstead = "http://127.0.0.1:1";
    Game::Start();
    Preferences::SetInt("EulaAccepted", 1);
    Consent::Set(Consent::Answer::No);
    Scenes::Load(firstScene);
    const auto notice = [] {
        const Ref<PopupManager> popups = PopupManager::GetInstance();
        return popups ? popups->GetPopup<PanelPopupOk>() : Ref<PanelPopupOk>();
    };
    ASSERT_TRUE(RunFramesUntil([&] { return notice(); }));
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("server-away");
    UiPlayer::Click(*notice(), "buttonCenter"); // works only if nothing covers the notice
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(UiPlayer::TextOf(*notice(), "labelInfo"), Texts::Get("k_POP_NETWORK_CONNECT"));
}

// --- Tables of a server

namespace {

const std::string tables = "content/QuovaneGamesData/game_variable_api_files/cdn_files/";

/// Alters one number of a save. It may lie within a text in which the save packs other values.
void AlterNumber(std::string& text, std::mt19937& random)
{
    static const char* values[] = {"-1", "0", "7", "2000000000", "99999999999999999999", "1O", "", "-"};
    size_t begin = text.find_first_of("0123456789", random() % text.size());
    if (begin == std::string::npos) return;
    const size_t end = text.find_first_not_of("0123456789", begin);
    text.replace(begin, end - begin, values[random() % std::size(values)]);
}

struct Delivery
{
    std::string name, text;
};

Delivery AlteredTable(const std::vector<std::string>& names, std::mt19937& random)
{
    Delivery table{names[random() % names.size()], {}};
    table.text = Files::Read(tables + table.name).ValueOr("");
    for (size_t left = 1 + random() % 3; left > 0; --left)
        random() % 5 ? AlterValue(table.text, random) : AlterBytes(table.text, random);
    return table;
}

/// Runs several days, each on a device of its own and with other answers of the server. Some run at the same time,
/// since they wait most of the time. To repeat one of them: FIRST=217 ROUNDS=1
class Days
{
public:
    explicit Days(int count) : m_last(Asked("FIRST", 0) + count) {}

    template <class Prepare> void Run(Prepare prepare)
    {
        constexpr int atOnce = 3;
        for (int day = Asked("FIRST", 0); day < m_last; day += atOnce) {
            std::vector<std::unique_ptr<TemporaryFolder>> data;
            std::vector<std::pair<std::string, std::unique_ptr<GameProcess>>> games;
            for (int seed = day; seed < std::min(day + atOnce, m_last); ++seed) {
                std::mt19937 random(static_cast<unsigned>(seed));
                data.push_back(std::make_unique<TemporaryFolder>());
                const auto [what, server] = prepare(seed, random, *data.back());
                games.emplace_back(
                    std::to_string(seed) + ": " + what,
                    std::make_unique<GameProcess>("HardTimes.DISABLED_GetsHomeAndFights", data.back()->Path(), server));
            }
            for (const auto& [what, game] : games) EXPECT_EQ(game->Wait(), 0) << "day " << what;
        }
    }

private:
    int m_last;
};

}

TEST_F(HardTimes, AnAlteredTableStopsNobody)
{
    const std::vector<std::string> names = Files::ListDeep(tables);
    ASSERT_GT(names.size(), 50u);
    RemoteDataServer server;
    Days(Asked("ROUNDS", 6)).Run([&](int seed, std::mt19937& random, const TemporaryFolder&) {
        const std::string path = "/variables" + std::to_string(seed);
        std::vector<std::string> altered, files;
        for (size_t left = 1 + random() % 4; left > 0; --left) {
            const Delivery table = AlteredTable(names, random);
            const std::string place = path + "/" + std::to_string(left);
            server.On(place, StandInReply{.body = server.Packed(table.text)});
            files.push_back(server.File(table.name, "1", server.Url(place)));
            altered.push_back(table.name);
        }
        server.Answer(R"({"gameVariableVersion":7,"gameVariables":{},"files":[)" + Text::Join(files, ",") + "]}", path);
        return std::pair(Text::Join(altered, ", "), server.Url(path));
    });
}

// --- A pack of content

TEST_F(HardTimes, DISABLED_WantsToFight)
{
    Mishaps::Expect();
    Resources::AddRoot(GameProcess::Argument());
    StartGame();
    CloseAllPopups();
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuHome>(), "buttonFight");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupMatch>(), "buttonCenter");
    EXPECT_TRUE(RunUntil([] { return GameManager::m_state == eGameState::GAME; }, 10.0f));
    EXPECT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
}

TEST_F(HardTimes, DISABLED_FightsAllTheSame)
{
    Mishaps::Expect();
    Resources::AddRoot(GameProcess::Argument());
    StartGame();
    CloseAllPopups();
    Fight();
}

using Slips = std::vector<std::pair<std::string, std::string>>; // names of damaged files, and their contents

static void PlayWithEach(const char* what, const Slips& slips)
{
    for (const auto& [file, text] : slips) {
        const TemporaryFolder data, pack;
        ASSERT_TRUE(Files::Write(pack / file, text));
        EXPECT_EQ(GameProcess(what, data.Path(), pack.Path()).Wait(), 0) << file;
    }
}

/// A server's table may name a fighter of a later version, whose files are missing. The game must then send the player
/// home.
TEST_F(HardTimes, AFighterWhoseFilesAreMissingSendsThePlayerHome)
{
    const std::string cast =
        "QuovaneGamesData/game_variable_api_files/cdn_files/CharacterFiles/Char_Master_Collection.txt";
    const std::string text = Resources::ReadFile(cast).value_or(""), titan = R"("m_charAssetName": "Titan")";
    ASSERT_NE(text.find(titan), text.npos);
    PlayWithEach("HardTimes.DISABLED_WantsToFight",
                 {{cast, Text::Replace(text, titan, R"("m_charAssetName": "Nobody")")}});
}

TEST_F(HardTimes, TheGamesOwnFileCountsWhereAPacksCantBeRead)
{
    PlayWithEach("HardTimes.DISABLED_FightsAllTheSame", {{"07_CardCollection/Cards/CardCollection.json", ""},
                                                         {"MC_Controller.json", "{}"},
                                                         {"KRN/KRN_Config.json", "{}"},
                                                         {"06_CharacterAssets/Male/Titan.json", "{}"},
                                                         {"16_MoveAssets/Male/BasicMoves/Heavy.json", "{"},
                                                         {"16_MoveAssets/Male/IntroOutro/IntroPower.json", "{}"},
                                                         {"characters/Titan.glb", ""}});
}

// --- A save on the disk

/// Creates a player who owns some of everything.
TEST_F(HardTimes, DISABLED_HasALot)
{
    StartGame();
    PlayerData& player = PlayerData::Current();
    player.m_wallet.AttemptCredit(eCurrency::Gold, 150, "");
    player.m_XpLevels.AddXp(450);
    player.AddedCharactersToOwnedList(eCharacterNames::Titan, eRarity::STAR_3, 2, "");
    PlayerInventory& inventory = *player.m_inventory;
    for (int i = 0; i < 60; ++i) inventory.Add({eItemCategory::HEAL_REVIVE_KIT, 0});
    inventory.Add({eItemCategory::BOOSTS, static_cast<int>(eBoostID::XP_BOOST_1)});
    inventory.UseBoost({eItemCategory::BOOSTS, static_cast<int>(eBoostID::XP_BOOST_1)});
    inventory.m_ItemsInventory.m_LootCases.AddGacha(GachaType::MAIN_EVENT, 2);
    inventory.m_ItemsInventory.AddBadge(2);
    TalentTreeManager::Current().AddTalentPoints(6);
    TalentTreeManager::Current().UpgradeTalent(eTalentType::INCREASE_ATTACK_DAMAGE, 0, 1);
    for (QV_DailyReward::Calendar calendar : QV_DailyReward::all) QV_DailyReward::Current().ClaimReward(calendar);
    UiPlayer::RunFrames(2);
    GameManager::m_instance->OnQuit();
    EXPECT_TRUE(KeptFiles::Finish());
}

TEST_F(HardTimes, AnAlteredSaveStopsNobody)
{
    TemporaryFolder before;
    ASSERT_EQ(GameProcess("HardTimes.DISABLED_HasALot", before.Path()).Wait(), 0);
    const std::string good = Files::Read(before / "Preferences.json").ValueOr("");
    ASSERT_GT(good.size(), 1000u);
    Days(Asked("ROUNDS", 6)).Run([&](int, std::mt19937& random, const TemporaryFolder& data) {
        std::string altered = good;
        random() % 3 ? AlterNumber(altered, random) : AlterBytes(altered, random);
        EXPECT_TRUE(Files::Write(data / "Preferences.json", altered));
        return std::pair(std::string("save"), std::string());
    });
}

// --- A wrong clock

/// Starts the game the given number of days later, accepts all that is shown first, and writes down what the player
/// has.
TEST_F(HardTimes, DISABLED_ComesAfterDays)
{
    const int64_t later = std::stoll(GameProcess::Argument()) * 86'400, begun = std::time(nullptr) + later;
    DateTime::SetClock([=, start = std::time(nullptr)] {
        return DateTime::FromUnixSeconds(static_cast<double>(begun + std::time(nullptr) - start));
    });
    HomeGreetings::greets = true;
    StartGame();
    CloseAllPopups();
    const PlayerData& player = PlayerData::Current();
    const PlayerInventory& inventory = *player.m_inventory;
    QV_DailyRewardManager& month = QV_DailyReward::Current().Get(QV_DailyReward::Month);
    const LootCases::TimedGacha* hourly = inventory.m_ItemsInventory.m_LootCases.GetTimedGacha(GachaType::HOURLY);
    const int64_t now = GameManager::TimeInSeconds();
    const bool waitsTooLong = month.SecondsToWait(now) > 86'400 || hourly->readyAt > now + 3600;
    EXPECT_TRUE(Files::Write(
        Storage::PathOf("said"),
        Text::Format("stash {0}, {1}, {2}", inventory.GetStashList().size(),
                     inventory.GetActiveBoostOfType(eBoostType::XP_BOOST) ? "boosted" : "no boost",
                     waitsTooLong ? "waits too long" : "rewards " + std::to_string(month.ClaimedCount()))));
    GameManager::m_instance->OnQuit();
    EXPECT_TRUE(KeptFiles::Finish());
}

TEST_F(HardTimes, AClockFortyDaysAheadCostsNothing)
{
    TemporaryFolder data;
    const bool endsMonth =
        (DateTime::UtcNow() + TimeSpan::FromHours(24)).Day() == 1; // true if another calendar begins tomorrow
    ASSERT_EQ(GameProcess("HardTimes.DISABLED_HasALot", data.Path()).Wait(), 0);
    for (auto [days, said] : {std::pair{"0", "stash 10, boosted, rewards 1"},
                              {"40", "stash 0, no boost, rewards 1"},
                              {"0", "stash 10, boosted, rewards 1"},
                              {"1", endsMonth ? "stash 10, no boost, rewards 1" : "stash 10, no boost, rewards 2"}}) {
        ASSERT_EQ(GameProcess("HardTimes.DISABLED_ComesAfterDays", data.Path(), days).Wait(), 0);
        EXPECT_EQ(Files::Read(data / "said").ValueOr(""), said) << "after days: " << days;
    }
}

// --- A version that is no longer supported

TEST_F(HardTimes, AForcedUpdateIsTold)
{
    RemoteDataServer server;
    Json variables = Json::Object();
    variables.Set("forceUpdateConfig",
                  R"({"IsSDKEnable":true,"NewVersion":"99","AppStoreUrlAndroid":"https://store.test/game"})");
    server.Answer(R"({"gameVariables":)" + variables.Write() + "}");
    Game::Start();
    ProjectManager::GetInstance().gameVariableApiUrl = server.Url("/variables");
    Preferences::SetInt("EulaAccepted", 1);
    Scenes::Load(firstScene);
    ASSERT_TRUE(RunFramesUntil([] { return PopupManager::GetInstance()->GetPopup<PanelPopupOk>(); }));
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("forced_update");
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupOk>(), "buttonCenter");
    UiPlayer::RunSeconds(2.0f);
    EXPECT_EQ(GameManager::m_state, eGameState::INTRO);
}
