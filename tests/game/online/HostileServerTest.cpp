// A hostile or broken server: the player can still start the game, and keeps everything.
#include "engine/data/Files.h"
#include "engine/ui/Widgets.h"
#include "game/online/AccountRun.h"
#include "player/save/ServerSave.h"
#include "player/save/SyncInfo.h"
#include "player/save/TutorialProgressionData.h"
#include "services/platform/Device.h"
#include "support/Altered.h"
#include "support/Dice.h"
#include "support/servers/Liar.h"
#include "ui/framework/popups/PanelPopupYesNo.h"

#include <filesystem>

namespace {

/// Empties each save in a server's answer, but makes it claim more progress than the player's own save.
std::string Emptied(const std::string& answer)
{
    // The counter outlives the call, so each replaced save claims one step more than the one
    // before: 1001, then 1002. A player who has taken one of them is therefore behind again at the
    // next download.
    static std::atomic<int> times = 0;
    Json told = Json::Parse(answer).ValueOr({});
    Json states = Json::List();
    // Each state is a copy, so it can be changed and moved into the new list. States under other
    // keys go back as they came.
    for (Json state : told["states"].AllItems()) {
        if (state["key"].Text() == ServerSave::SERVER_SAVE_KEY) {
            SyncInfo info;
            // What can't be unpacked becomes an empty value here instead of an error, and the
            // state is replaced all the same.
            const Json save = ServerSave::Unpack({{ServerSave::SERVER_SAVE_KEY, state["value"].Text()}}).ValueOr({});
            (void)info.Load(save["syncInfo"].Text());
            info.progression = 1000.0 + ++times;
            // Only the sync information and an empty list of modes are packed. All other sections
            // are missing, so gold and levels are gone for a player who takes this save.
            const Json nothing = Json::Members{{"syncInfo", info.Pack()}, {"ModesUnlocked", ""}};
            state.Set("value", ServerSave::Pack(nothing, "").at(ServerSave::SERVER_SAVE_KEY));
        }
        states.Add(std::move(state));
    }
    told.Set("states", std::move(states));
    return told.Write();
}

// The game itself asks for this path to tell the test's server when to start lying.
// TakesNobodysSave compares whole paths with it, so both sides must use this constant.
constexpr const char* begins = "/it-lies-from-now-on";

class DeceivedRun : public AccountRun
{
protected:
    static bool IsAskedWhichSave() { return Comes<PanelPopupYesNo>(); }
    static bool ComesHome()
    {
        // The touch screen comes before the home menu, and the intro is marked as complete between
        // the two. If the first menu doesn't come, the second isn't waited for.
        if (!RunUntilMenu(UIManager::MenuState::INTRO_TOUCH)) return false;
        UIManager::SetIntroComplete(true);
        return RunUntilMenu(UIManager::MenuState::HOME);
    }
};

// Begin is replaced completely, without a call to AccountRun::Begin, so the test's own loop takes
// over as soon as the first scene has been requested.
class StartAmongLies : public AccountRun
{
protected:
    void Begin() override
    {
        Game::Start();
        Preferences::SetInt("EulaAccepted", 1);
        Scenes::Load(firstScene);
    }
};

}

// Runs only in the process that TakesNobodysSave starts, as it needs a server that can be told to
// lie.
TEST_F(DeceivedRun, DISABLED_IsOfferedNothingForAll)
{
    ASSERT_TRUE(SignUp("Oak"));
    ASSERT_NO_FATAL_FAILURE(PassTitle());
    GameManager::Manager<TutorialProgressionData>()->SetTutorialComplete(eTutorial::UPGRADE_1);
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
    // This save has to be finished before the next request turns the lies on. The 4321 gold are
    // the mark by which the checks below tell the player's own save from an emptied one.
    ASSERT_TRUE(Saves(4321));
    (void)WebRequest::Get(GameProcess::Argument() + begins).SendAndWait();
    for (int start = 0; start < 2; ++start) {
        GameManager::m_instance->RelaunchGame();
        ASSERT_TRUE(IsAskedWhichSave());
        UiPlayer::Picture("two_saves");
        // The right button keeps the player's own save, as the gold shows afterwards. The second
        // round proves that this answer doesn't silence the question at the next start.
        Shown<PanelPopupYesNo>()->OnButton_Right();
        ASSERT_TRUE(ComesHome());
        EXPECT_EQ(Gold(), 4321);
    }
    // Each start asks again which save to use, even if the player has answered before, perhaps too fast.
    GameManager::m_instance->RelaunchGame();
    ASSERT_TRUE(IsAskedWhichSave());
    // The left button takes the server's save. Its next download claims even more progress, so the
    // same question returns at once.
    Shown<PanelPopupYesNo>()->OnButton_Left();
    // Without this wait, the next check could find the popup that was just answered and take it
    // for a new one.
    ASSERT_TRUE(RunFramesUntil([] { return !Shown<PanelPopupYesNo>(); }));
    ASSERT_TRUE(IsAskedWhichSave()) << "it has another one again";
    Shown<PanelPopupYesNo>()->OnButton_Right();
    ASSERT_TRUE(ComesHome());
    EXPECT_NE(Gold(), 4321);
    ASSERT_TRUE(IsAskedWhichSave()) << "the player should be asked whether to take the former save back";
    UiPlayer::Picture("lost_save");
    // In this popup the right button brings the former save back, which starts the game anew. The
    // server then offers its save again, and it has to be declined once more before the 4321 gold
    // are back.
    Shown<PanelPopupYesNo>()->OnButton_Right();
    ASSERT_TRUE(RunFramesUntil([] { return !GameManager::IsInitializationComplete(); }));
    ASSERT_TRUE(IsAskedWhichSave());
    Shown<PanelPopupYesNo>()->OnButton_Right();
    ASSERT_TRUE(ComesHome());
    EXPECT_EQ(Gold(), 4321);
}

/// Presses whatever is offered, as a player would who only wants to play.
TEST_F(StartAmongLies, DISABLED_GoesOnWhateverComes)
{
    // The loop checks nothing itself. It passes if the process lives through eight seconds of real
    // time, and the parent test looks at the exit code.
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(8);
    while (std::chrono::steady_clock::now() < end) {
        UiPlayer::RunFrames();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        // In the first frames there may be no popup manager yet, so nothing can be looked up or
        // pressed.
        if (!PopupManager::GetInstance()) continue;
        UIManager::SetIntroComplete(true);
        // A notice can exist while its object is inactive, so it is pressed only when it is
        // active.
        if (PanelPopupOk* notice = Shown<PanelPopupOk>(); notice && notice->Object().IsActive())
            notice->OnButton_Center();
    }
}

/// From the very first start on, the server sends wrong or incomplete pages, endless redirects, or nothing at all;
/// later also news with changed values. The player's game must stay complete.
TEST(HostileServer, LeavesTheGameWhole)
{
    // All four runs share the device folder, so whatever the first one stored from spoiled answers
    // is still there for the later ones.
    TemporaryFolder device, folder;
    std::mt19937 dice = NewDice();
    const std::string news = Files::Read("content/services/news/Shelves.json").ValueOr("");
    for (int i = 0; i < 30; ++i) {
        // Each file starts from the unchanged news, so it has four altered values at most, and
        // changes don't pile up from file to file.
        std::string altered = news;
        for (int change = 0; change < 4; ++change) AlterValue(altered, dice);
        ASSERT_TRUE(Files::Write(folder / ("news/" + std::to_string(i) + ".json"), altered));
    }
    BackendServer server{{.folder = folder.Path()}};
    Liar liar;
    std::atomic<unsigned> asked = 0;
    // Declared after the liar and the counter, which its handler uses by reference, so it is
    // destroyed before them.
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        // answered truly, or the game would only wait for a network
        if (request.path == "/date.txt") return answer(request);
        // If requests come one by one, numbers 3 and 6 are sent back to their own address, 1 and 5
        // are spoiled, and 2 and 4 are spoiled and also trickle. A redirected request counts again
        // when it returns.
        if (++asked % 3 == 0) return StandInReply::Redirect(server.Url(request.path));
        StandInReply reply = liar.Spoil(answer(request), 1);
        reply.trickles = asked % 2 == 0;
        return reply;
    });
    const auto run = [&](const char* what, const std::string& url) {
        return GameProcess(what, device.Path(), url).Wait();
    };
    EXPECT_EQ(run("StartAmongLies.DISABLED_GoesOnWhateverComes", server.Url("")), 0);
    EXPECT_EQ(run("GameTest.DISABLED_StartsOnce", ""), 0);
    // From here on the answers pass unchanged, so only the altered news files are still wrong.
    server.StandBetween(
        [](const StandInRequest& request, const StandInServer::Handler& answer) { return answer(request); });
    EXPECT_EQ(run("StartAmongLies.DISABLED_GoesOnWhateverComes", server.Url("")), 0) << "these are only its news";
    EXPECT_EQ(run("AccountRun.DISABLED_MakesAnAccount", server.Url("")), 0);
}

TEST(HostileServer, TakesNobodysSave)
{
    BackendServer server;
    TemporaryFolder device;
    std::atomic<bool> isLying = false;
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        // Once set, the flag stays set. Signing up and the first save therefore meet an honest
        // server.
        isLying = isLying || request.path == begins;
        StandInReply reply = answer(request);
        // Only downloads of this one save are changed. The name in the path must be the one that
        // the run signs up with.
        const bool isSave = request.method == "GET" && request.path.ends_with("/storage/username/Oak/latest");
        if (isLying && isSave) reply.body = Emptied(reply.body);
        return reply;
    });
    EXPECT_EQ(GameProcess("DeceivedRun.DISABLED_IsOfferedNothingForAll", device.Path(), server.Url("")).Wait(), 0);
    EXPECT_LE(Files::List(device / "replaced").size(), 14u);
}

/// A broken pack, as an author may publish by mistake, may cost the player one start of the game, but no more.
TEST(HostileServer, CostsOneStartByABrokenPack)
{
    TemporaryFolder device;
    const std::string pack = "AssetPacksBackup/" + Device::BuildVersion() + "/Evil." + std::string(64, 'a');
    ASSERT_TRUE(Files::Write(device / (pack + "/ui/Component/NewsMarker.xml"), "<widget/>"));
    // The first start has to fail, which proves that the game really used the pack. Without this
    // check, the two good starts below would also pass if the pack were never loaded.
    EXPECT_NE(GameProcess("GameTest.DISABLED_StartsOnce", device.Path()).Wait(), 0);
    for (int start = 0; start < 2; ++start)
        EXPECT_EQ(GameProcess("GameTest.DISABLED_StartsOnce", device.Path()).Wait(), 0);
}
