// A part of KRN, the class that runs a fight: how the fight is set up, how its rounds begin, and how it ends.
#include "fight/engine/KRN.h"

#include "core/helpers/StringIdentifier.h"
#include "core/helpers/Utility.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/data/ResourceHold.h"
#include "engine/render/models/SkinnedMesh.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/camera/CameraFade.h"
#include "fight/camera/CameraScript.h"
#include "fight/camera/ViewKeeper.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/flow/course/LadderMeter.h"
#include "fight/hands/Hands.h"
#include "fight/hands/IComputerOpponent.h"
#include "fight/hands/InputTouchController.h"
#include "fight/hands/KRNController.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/presentation/DrawnFighters.h"
#include "fight/presentation/LivingFace.h"
#include "fight/presentation/LooseParts.h"
#include "fight/presentation/QuickCharacterController.h"
#include "fight/presentation/SpecialGuestController.h"
#include "fight/presentation/TagAnimController.h"
#include "fight/teams/TagManager.h"
#include "roster/CharacterDetails.h"
#include "services/logging/GameLog.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float fixedStepSeconds = 1.0f / 60.0f;
// Time between OnRoundBegins and StartFight. In the first round, the inputs are locked and the
// clock stands still until then.
constexpr float beforeFightSeconds = 2.0f;

// The holder is allocated once and never deleted, so no destructor runs for it when the program
// exits. The heap inside it can still be replaced through the returned reference.
std::unique_ptr<Heap>& FightObjectsHeap()
{
    static auto& heap = *new std::unique_ptr<Heap>;
    return heap;
}

/// Returns copies of a side's button settings for one fight, since the controllers write into them.
std::vector<Ptr<InputReferences>> CopiesOf(const std::vector<InputReferences>& references)
{
    std::vector<Ptr<InputReferences>> copies;
    for (const InputReferences& reference : references)
        copies.push_back(KRN::Objects().Make<InputReferences>(reference));
    return copies;
}

// Both sides get touch input, whatever isCpu says. The computer's input is added only if a maker
// for it has been set. The copied button settings live on the fight's heap, so that heap must not
// be cleared after this call while the controller is in use.
KRNController& AddController(SceneObject& hub, int player, bool isCpu, const std::vector<InputReferences>& references)
{
    auto& controller = hub.Add<KRNController>();
    controller.SetHumanController(&hub.Add<InputTouchController>());
    if (IComputerOpponent::Make) controller.SetCpuController(&IComputerOpponent::Make(hub));
    controller.isCPU = isCpu;
    controller.SetPlayer(player);
    controller.Initialize(CopiesOf(references));
    return controller;
}

// Keeps a manager that has already been found. Both OnStarted and _StartGame call this, so a
// manager that is absent at first gets a second chance.
void FindLevelManager()
{
    if (KRN::MyLevelManager) return;
    if (SceneObject* managers = Scenes::FindObject(StringIdentifier::LevelManagerObject))
        KRN::MyLevelManager = managers->Get<LevelManager>();
}

SceneObject& RootOfFighters()
{
    SceneObject* root = Scenes::FindObject("/Game");
    return root ? *root : SceneObject::Create("Game");
}

// Expects the fight's own copy of the record, since it writes the scene's model and its controller
// into it. GetOrAdd keeps components that the model already carries.
void PrepareModel(KRNCharacterInfo& info, SceneObject& model, bool isPlayer)
{
    Utility::ChangeLayer(model, "Character");
    auto& looks = model.GetOrAdd<QuickCharacterController>();
    looks.SetRenderers();
    looks.SetWeaponBones();
    looks.m_isPlayer = isPlayer;
    looks.ManageAccessories();
    QuickCharacterController::AddContactShadow(model);
    model.GetOrAdd<LivingFace>();
    model.GetOrAdd<LooseParts>();
    info.characterPrefab = model;
    info.m_charController = looks;
}

}

// The heap is made on first use, so this also works when OnStarted has returned early without
// settings.
Heap& KRN::Objects()
{
    std::unique_ptr<Heap>& heap = FightObjectsHeap();
    if (!heap) heap = std::make_unique<Heap>();
    return *heap;
}

void KRN::OnStarted()
{
    if (!KRN_Config) return;    // the fight runs without a scene, and other code leads it
    FightObjectsHeap().reset(); // clears the objects of the last fight
    // Must come before the calls below: the audio set-up, the controllers, the language and the
    // difficulty all read config without checking it for null.
    config = KRN_Config;
    Time::SetFixedDelta(fixedStepSeconds);
    Time::SetScale(config->gameSpeed);
    InitializeAudioSystem();
    p1Controller = AddController(Object(), 1, config->p1CPUControl, config->player1_Inputs);
    p2Controller = AddController(Object(), 2, config->p2CPUControl, config->player2_Inputs);
    SetLanguage();
    SetAIDifficulty(config->aiOptions.selectedDifficultyLevel);
    gameMode = config->debugOptions.trainingMode ? GameMode::TrainingRoom : GameMode::VersusMode;
    FindLevelManager();
}

// Needs config to be set. The previous fight is ended before the first check, so it is gone even
// if this returns false.
bool KRN::_StartGame()
{
    // keeps all files in memory that one side has loaded, since the other side needs many of them, too
    const Resources::Hold tables;
    DeterminismMode::OnFightSetupBegin();
    DeterminismMode::SetFightIsLive(false);
    EndGame();
    if (!config->selectedStage) {
        GameLog::Error("No stage selected.");
        return false;
    }
    FindLevelManager();
    CameraFade::StartAlphaFade(config->gameGUI.gameFadeColor, 0.0f);
    // Only OnDestroyed clears the whole of the fight's data. A further match in the same scene
    // keeps the controllers from OnStarted, so what must start afresh is reset piece by piece
    // here.
    fight.hands = {Hands(1), Hands(2)};
    config->currentRound = 1;
    // StartFight lifts this lock and lets the clock run, once the first round has been announced.
    config->lockInputs = true;
    ResetTimer();
    PauseTimer();
    LadderMeter::StartMatch();
    QuickTimeEvents::EndOpenEvent();

    SceneObject& root = RootOfFighters();
    // Set before the fighters are made, so that the next EndGame finds this object and destroys it
    // even if CreateFighters fails.
    gameEngine = root;
    TagManager& teams = TagManager::Current();
    if (!teams.CreateFighters(root)) return false;
    cameraScript = root.GetOrAdd<CameraScript>();
    cameraScript->SetupCamera();
    teams.StartFighters();
    root.GetOrAdd<DrawnFighters>();
    root.GetOrAdd<ViewKeeper>();
    SetCurrentCharacters();
    SetCurrentCharacterConfigs();
    for (int player : {1, 2}) {
        // A side without a computer opponent gives null here and is passed over, but the gauge is
        // emptied for both sides. GetPlayer's result isn't checked, so both sides must have their
        // fighter by now.
        if (IComputerOpponent* computer = IComputerOpponent::Of(player)) computer->InitializeMoveMapAI();
        GetPlayer(player)->currentGaugePoints = 0.0f;
    }
    SetReady();
    PauseGame(false);
    // The level manager is optional: without it the fight starts with no arena loaded and no
    // guests, while the teams' animation controllers are still initialized.
    if (MyLevelManager) MyLevelManager->LoadArena();
    for (const Ptr<TagTeam>& team : {teams.m_playerTagTeam, teams.m_opponentTagTeam}) {
        if (MyLevelManager && MyLevelManager->m_guestController) MyLevelManager->m_guestController->Initialiaze(*team);
        TagAnimController::Initialize(*team);
    }
    return true;
}

std::shared_ptr<KRNCharacterInfo> KRN::LoadCharacter(const CharacterDetails& character, bool isPlayer)
{
    const std::string folder = "06_CharacterAssets/" + StringIdentifier::GetMaleFemaleString(character) + "/";
    const auto record = Resources::Load<KRNCharacterInfo>(folder + character.m_charAssetName);
    const auto model = Resources::Load<ObjectTemplate>(folder + character.GetCharacterPrefab(true));
    const bool canMove = AnimatorControl::Packaged() && record;
    // The model is put into the scene only once the animations, the record and the template are
    // all there, so a missing file leaves no stray figure behind.
    SceneObject* figure = canMove && model ? &model->Instantiate() : nullptr;
    if (!figure || !figure->GetInChildren<SkinnedMesh>(true)) {
        GameLog::Error("A fighter can't be loaded: " + folder + character.m_charAssetName);
        return nullptr;
    }
    // Each fighter gets a copy, because health and model are written into it. Two fighters with
    // the same record would otherwise share their life points.
    auto info = std::make_shared<KRNCharacterInfo>(*record);
    PrepareModel(*info, *figure, isPlayer);
    // In the default rounding mode, halves go to the even number: 1250.5 becomes 1250. The current
    // points are taken from the rounded value, so a fighter starts with exactly full health.
    info->lifePoints = static_cast<int>(std::nearbyint(character.m_Health));
    info->currentLifePoints = static_cast<float>(info->lifePoints);
    return info;
}

// --- Rounds

void KRN::CastNewRound()
{
    // Callers can simply try again until the round begins. The gate is asked before the intros are
    // checked, so it may be called again after it has already returned true.
    if (newRoundCasted || (RoundStartGate && !RoundStartGate())) return;
    // A fighter whose intro hasn't been played may still be on the way into the ring.
    const auto isReady = [](const auto& fighter) { return fighter && fighter->introPlayed; };
    if (!isReady(p1ControlsScript) || !isReady(p2ControlsScript)) return;
    p1ControlsScript->SetSkinnedMeshRenderer(true);
    OnRoundBegins(config->currentRound);
    DelaySynchronizedAction(&KRN::StartFight, beforeFightSeconds);
    // Blocks further calls until ResetRoundCast or EndGame clears it; otherwise each call would
    // announce the round again and queue another StartFight.
    newRoundCasted = true;
}

// Runs as a delayed action of CastNewRound. The alert names no player because it concerns both.
void KRN::StartFight()
{
    FireAlert(config->selectedLanguage.fight, nullptr);
    config->lockInputs = config->lockMovements = false;
    PlayTimer();
}

// --- The end

void KRN::EndGame()
{
    // Returns to the configured speed and not to 1.0 as OnDestroyed does, since another match may
    // follow in this scene.
    Time::SetScale(config->gameSpeed);
    gameRunning = false;
    newRoundCasted = false;
    // _StartGame looks for an object named "Game" soon after this call, so the old one has to be
    // gone by then, or the new fighters would join it.
    if (gameEngine) gameEngine->DestroyNow();
}

/// Ends the run, restores normal speed and clears the fight's data, however the fight was left.
void KRN::OnDestroyed()
{
    DeterminismMode::EndRun("the fight was left");
    Time::SetScale(1.0f);
    // Assigns in place, so KRN's static references, such as timer and p1Controller, stay bound to
    // the same fields and see the cleared values.
    fight = {};
    // The settings aren't part of the fight's data and outlive it, so their two fighters are
    // released separately.
    if (config) config->player1Character = config->player2Character = nullptr;
}
