/*
 * Brings up everything above the engine in one fixed sequence. Start first reads the save, then
 * starts the services and the measuring of the start, loads the game's variables and sets up the
 * user interface. After that come the types, the parts for matches between devices, and the
 * scenes. What spawns by itself, the developers' tools and a possible dialog for the player come
 * last.
 */
#include "game/Game.h"

#include "core/balancing/GameVariables.h"
#include "core/helpers/AnrContext.h"
#include "core/helpers/BootTimeline.h"
#include "core/input/DeviceInUse.h"
#include "core/input/GamepadFamilyTracker.h"
#include "engine/base/program/EngineOptions.h"
#include "engine/data/Storage.h"
#include "engine/data/Texts.h"
#include "fight/FightTypes.h"
#include "fight/drills/DrillMatch.h"
#include "fight/engine/KRN.h"
#include "fight/replay/DeterminismAutoRunner.h"
#include "game/DeveloperView.h"
#include "game/FtueMarkers.h"
#include "game/GameScenes.h"
#include "game/SaveSections.h"
#include "game/arena/ArenaScene.h"
#include "game/arena/FightScene.h"
#include "game/reports/Catalogue.h"
#include "game/vendors/SingularSDKManager.h"
#include "game/vendors/ZPLDevToDevManager.h"
#include "localmp/diagnosis/LocalMpRollbackBadge.h"
#include "localmp/lockstep/LocalMpLockstep.h"
#include "localmp/lockstep/LocalMpMatchInRuns.h"
#include "localmp/match/LocalMpAccountGateWire.h"
#include "localmp/match/LocalMpDualFightCoordinator.h"
#include "localmp/match/LocalMpFightBridge.h"
#include "localmp/match/LocalMpMatchTuning.h"
#include "localmp/notices/LocalMpLockstepStallNotice.h"
#include "player/PlayerTypes.h"
#include "player/save/PlayerSaveData.h"
#include "screens/UiFramework.h"
#include "services/Services.h"
#include "services/platform/NativeDialog.h"

/// Explains to players why their progress is missing, if another game's data lies beside this one's. Not shown for
/// screenshots.
static void ExplainOtherGame()
{
    if (!Storage::IsBesideAnotherGame() || !Engine::Options().screenshotPath.empty()) return;
    NativeDialog::Show({.title = Texts::Get("k_OTHER_GAME_TITLE"), .message = Texts::Get("k_OTHER_GAME")}, {});
}

/// Measures the start until the player can do something.
static void MeasureStart()
{
    BootTimeline::Start();
    AnrContext::Start();
    // Allocated once and never freed, so the connection lasts as long as the process and no
    // destructor runs at exit, when the event may already be gone.
    static Connection& round = *new Connection;
    round = KRN::OnRoundBegins.Connect([](int) { BootTimeline::Complete("first_fight_round_begins"); });
}

void Game::Start()
{
    // looks at the save before the services write anything
    (void)PlayerSaveData(SaveSections()).LeavesAllToLaterVersion();
    // Must stay below the look at the save, which has to see the data as the last session left it.
    // The answer of that call is dropped on purpose; only the reading matters here.
    Services::Start();
    MeasureStart();
    GameVariables::Instance().Load();
    UiFramework::Start();
    RegisterFightTypes();
    DrillMatch::Initialize();
    GamepadFamilyTracker::Start();
    DeviceInUse::Start();
    LocalMpMatchInRuns::Install();
    LocalMpLockstep::InstallProviders();
    LocalMpMatchTuning::InstallProviders();
    LocalMpLockstepStallNotice::Install();
    LocalMpFightBridge::Install();
    LocalMpAccountGateWire::Wire();
    RegisterPlayerTypes();
    RegisterGameScenes();
    RegisterArenaScene();
    RegisterFightScene();
    RegisterFtueMarkers();
    RegisterReports();
    SingularSDKManager::Start();
    ZPLDevToDevManager::Start();
    // Both AutoSpawn calls stand after the registrations, so that the types and scenes are known
    // by the time something spawns.
    DeterminismAutoRunner::AutoSpawn();
    LocalMpDualFightCoordinator::AutoSpawn();
    if constexpr (Engine::isDevelopmentBuild) {
        // Called for its effect: the first call creates the overlay. Other builds don't create it
        // here, and without the object nothing reads its keys.
        DeveloperView::Get();
        LocalMpRollbackBadge::Install();
    }
    // Asked for at the very end, when the services and the user interface have been started.
    ExplainOtherGame();
}
