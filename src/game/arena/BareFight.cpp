#include "game/arena/BareFight.h"

#include "core/data/CoreData.h"
#include "determinism/services/DeterminismMode.h"
#include "determinism/snapshot/DeterminismStateRing.h"
#include "determinism/snapshot/FightStateWriter.h"
#include "engine/render/Camera.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/FightTypes.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/FightBase.h"
#include "fight/flow/LevelManager.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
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

void BuildScene(SceneObject& scene)
{
    SceneObject& game = SceneObject::Create("Game");
    game.Add<CallBackManager>().m_isPlayer = true;
    game.Add<CallBackManager>();
    SceneObject& managers = SceneObject::Create("LevelManagers", &scene);
    auto& level = managers.Add<LevelManager>();
    level.m_playerEnergySystem = managers.Add<EnergySystem>();
    level.m_opponentEnergySystem = managers.Add<EnergySystem>();
}

}

Ptr<CharacterDetails> BareFight::Wrestler(Heap& heap, const std::string& name)
{
    Ptr<CharacterDetails> wrestler = heap.Make<CharacterDetails>();
    wrestler->m_name = wrestler->m_charAssetName = wrestler->m_prefabName = name;
    if (const CharacterDetails* known =
            Warehouse::Current().m_CharMasterCollection.GetCharacterDetailsNameString(name)) {
        wrestler->m_nameFirst = known->m_nameFirst;
        wrestler->m_nameLast = known->m_nameLast;
    }
    wrestler->m_currentDeckKey = "Deck_" + name;
    wrestler->m_Health = wrestler->m_HealthClassBonus = 1000.0f;
    wrestler->m_Damage = wrestler->m_DamageClassBonus = 125.0f;
    return wrestler;
}

BareFight::BareFight(const std::string& player, const std::string& opponent, const std::string& partner)
    : m_game(std::make_unique<GameManager>()), m_gameBefore(GameManager::m_instance)
{
    RegisterCoreData();
    RegisterFightTypes();
    GameManager::m_instance = m_game.get();
    m_game->m_currentFight = std::make_shared<FightBase>();
    m_scene = SceneObject::Create("Fight");
    m_camera = MakeCamera();
    BuildScene(*m_scene);
    TagManager& teams = *m_game->m_tagManager;
    TagTeam::Characters players{Wrestler(m_heap, player)};
    if (!partner.empty()) players.push_back(Wrestler(m_heap, partner));
    teams.InitPlayerTagTeam(players, "Player1");
    teams.InitOpponentTagTeam({Wrestler(m_heap, opponent)}, "Player2");

    SceneObject& hub = SceneObject::Create("Hub", &*m_scene);
    m_hub = hub.Add<KRN>();
    const auto settings = Resources::Load<GlobalInfo>("KRN/KRN_Config");
    if (!settings) return;
    m_hub->KRN_Config = std::make_shared<GlobalInfo>(*settings);
    Loop::Frame(0.0f); // the hub starts
    m_audience = KRN::OnGameBegin.Connect([](auto&&...) {});
    m_isReady = KRN::_StartGame(false);
    if (m_isReady && !partner.empty()) teams.DisableNonPlayingCharacters();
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
    GameManager::m_instance = m_gameBefore;
}

void BareFight::RunFrames(int count)
{
    for (int i = 0; i < count; ++i) Loop::Frame(1.0f / framesPerSecond);
}

bool BareFight::RunToBell()
{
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
    DeterminismMode::SyncTestFillWriter(writer);
    return writer.Hash();
}

KRN& BareFight::Hub() const { return *m_hub; }

ControlsScript& BareFight::Fighter(int player) const { return *KRN::GetControlsScript(player); }
