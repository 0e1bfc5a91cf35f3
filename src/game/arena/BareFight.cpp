/*
 * Builds a fight in code, runs it in whole frames or bare fixed steps, and hashes its state. The
 * constructor makes its own GameManager the current one, adds managers and teams, and then starts
 * the KRN hub; the destructor ends the game, destroys the objects and puts the former GameManager
 * back. GameManager::m_instance and KRN's state are static, which is why two fights can't overlap.
 * If the hub's settings can't be loaded, the constructor stops early and IsReady stays false.
 */
#include "game/arena/BareFight.h"

#include "core/audio/AudioManager.h"
#include "core/data/CoreData.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/run/IDeterministicFight.h"
#include "determinism/snapshot/DeterminismStateRing.h"
#include "determinism/snapshot/FightStateWriter.h"
#include "engine/render/Camera.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "fight/FightTypes.h"
#include "fight/ai/ComputerVerdicts.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/LevelManager.h"
#include "fight/presentation/ModifierManager.h"
#include "fight/presentation/SpecialGuestController.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "game/arena/Pairing.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

namespace {

SceneObject& MakeCamera()
{
    SceneObject& view = SceneObject::Create("Camera");
    view.SetTag("MainCamera");
    view.Add<Camera>();
    return view;
}

}

LevelManager& BareFight::AddManagers(SceneObject* parent)
{
    SceneObject& game = SceneObject::Create("Game");
    // Both CallBackManagers sit on the same object; m_isPlayer tells the player's from the
    // opponent's. The object has no parent, so the destructor has to remove it separately from the
    // "Fight" object.
    game.Add<CallBackManager>().m_isPlayer = true;
    game.Add<CallBackManager>();
    SceneObject& managers = SceneObject::Create("LevelManagers", parent);
    auto& level = managers.Add<LevelManager>();
    level.m_playerEnergySystem = managers.Add<EnergySystem>();
    level.m_opponentEnergySystem = managers.Add<EnergySystem>();
    level.m_modifierManager = managers.Add<ModifierManager>();
    level.m_guestController = managers.Add<SpecialGuestController>();
    return level;
}

eFightType BareFight::KindOf(const TagTeam& team)
{
    const auto isMan = [](const Ptr<CharacterDetails>& member) { return member->m_IsMale; };
    const auto men = std::ranges::count_if(team.m_CharDetailsList, isMan);
    const eFightType kind = FightBase::KindFor(team.m_CharDetailsList.size(), static_cast<size_t>(men));
    // The 3v3 kinds are tested before the tag kinds, so a 3v3 fight gets its own title kind even
    // if it counts as a tag fight, too. What is neither becomes a 1v1 title fight.
    return !Pairing::isForTitle              ? kind
           : FightBase::GetFightTag3v3(kind) ? eFightType::FIGHT_3v3_TAG_TITLE
           : FightBase::GetFightTag(kind)    ? eFightType::FIGHT_TAG_TITLE
                                             : eFightType::FIGHT_1v1_TITLE;
}

Ptr<CharacterDetails> BareFight::Wrestler(Heap& heap, const std::string& name, const CharMasterCollection* roster)
{
    if (!roster) roster = &Warehouse::Current().m_CharMasterCollection;
    const CharacterDetails* original = roster->GetCharacterDetailsNameString(name);
    if (!original) ThrowMissing(name.c_str());
    // Rank and level are set on a copy in the caller's heap, so the roster's entry keeps its own.
    Ptr<CharacterDetails> wrestler = heap.Make<CharacterDetails>(*original);
    wrestler->InitCharacterDetailsForRankAndLevel(0, 0);
    return wrestler;
}

BareFight::BareFight(const Team& players, const Team& opponents, const CharMasterCollection* roster)
    : m_game(std::make_unique<GameManager>()), m_gameBefore(GameManager::m_instance)
{
    RegisterCoreData();
    RegisterFightTypes();
    AudioManager::Instance().looksForMissing = false;
    GameManager::m_instance = m_game.get();
    m_game->Make<TagManager>();
    m_game->m_currentFight = std::make_shared<FightBase>();
    m_game->m_currentFight->m_matchType = Pairing::rules;
    m_scene = SceneObject::Create("Fight");
    m_camera = MakeCamera();
    AddManagers(&*m_scene);
    TagManager& teams = TagManager::Current();
    const auto wrestlers = [&](const Team& names) {
        TagTeam::Characters team;
        for (const std::string& name : names) team.push_back(Wrestler(m_heap, name, roster));
        return team;
    };
    teams.InitPlayerTagTeam(wrestlers(players), "Player1");
    teams.InitOpponentTagTeam(wrestlers(opponents), "Player2");
    // The kind depends on the player's team alone, which therefore has to be filled first.
    m_game->m_currentFight->m_fightType = KindOf(*teams.m_playerTagTeam);

    SceneObject& hub = SceneObject::Create("Hub", &*m_scene);
    m_hub = hub.Add<KRN>();
    const auto settings = Resources::Load<GlobalInfo>("KRN/KRN_Config");
    if (!settings) return;
    // The hub gets its own copy of the settings, before the frame below starts it.
    m_hub->KRN_Config = std::make_shared<GlobalInfo>(*settings);
    Loop::Frame(0.0f); // this first frame starts KRN, the fight's hub
    m_audience = KRN::OnGameBegin.Connect([](auto&&...) {});
    m_isReady = KRN::_StartGame();
    // Two against one makes three, so the waiting partner is disabled; one against one has nobody
    // to disable.
    if (m_isReady && players.size() + opponents.size() > 2) teams.DisableNonPlayingCharacters();
    if (m_isReady) KRN::FireGameBegins();
}

BareFight::~BareFight()
{
    KRN::EndGame();
    for (const char* root : {"/Fight", "/Game"})
        if (SceneObject* object = Scenes::FindObject(root)) object->DestroyNow();
    if (m_camera) m_camera->DestroyNow();
    DeterminismStateRing::EndFreeze();
    KRN::config = nullptr;
    // Members are destroyed after this body, so the static pointer lets go of m_game before m_game
    // is gone.
    GameManager::m_instance = m_gameBefore;
}

void BareFight::RunFrames(int count)
{
    for (int i = 0; i < count; ++i) Loop::Frame(1.0f / framesPerSecond);
}

bool BareFight::RunToBell()
{
    // With RunUntil's default of 20 seconds, this gives up after 1200 frames.
    return RunUntil([] { return KRN::newRoundCasted && DeterminismMode::FightIsLive(); });
}

std::vector<uint64_t> BareFight::RunSteps(int count)
{
    std::vector<uint64_t> hashes;
    Time::StepScope scope;
    for (int i = 0; i < count; ++i) {
        m_hub->DeterminismRunFixedStep();
        hashes.push_back(Hash());
    }
    return hashes;
}

uint64_t BareFight::Hash() const
{
    FightStateWriter writer;
    if (DeterminismMode::IsActive)
        DeterminismMode::SyncTestFillWriter(writer);
    else
        // DeterminismMode only writes the state of runs, and this fight isn't one
        DeterminismMode::Fight->WriteState(writer);
    return writer.Hash();
}

void BareFight::LetComputersPlay() const
{
    Hub().Object().Add<ComputerVerdicts>();
    for (const int player : {1, 2}) KRN::SetCPU(player, true);
}

KRN& BareFight::Hub() const { return *m_hub; }

// The number is 1 or 2. Ask for the fighter anew after each step instead of keeping it: a tag puts
// another one in the ring, and this then returns that one.
ControlsScript& BareFight::Fighter(int player) const { return *KRN::GetControlsScript(player); }
