#include "game/arena/FightScene.h"

#include "engine/base/Random.h"
#include "engine/render/Atmosphere.h"
#include "engine/render/Camera.h"
#include "engine/render/Rope.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Scenes.h"
#include "fight/ai/ComputerVerdicts.h"
#include "fight/combat/EnergySystem.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/FightBase.h"
#include "fight/flow/LevelManager.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "game/arena/ArenaSet.h"
#include "game/arena/BareFight.h"
#include "game/arena/Exhibition.h"
#include "game/arena/MatchResult.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

#include <algorithm>

namespace {

constexpr int middling = 50; // percent

/// Ropes and posts between the camera and the ring would hide the wrestlers.
void OpenFront(const SceneObject& arena)
{
    constexpr bool withInactive = true; // as all objects are while their scene is built
    for (Rope* rope : arena.GetAllInChildren<Rope>(withInactive)) {
        const SceneObject& object = rope->Object();
        const auto depth = [&](Vec3 end) { return (object.Position() + object.Rotation() * end).z; };
        if (std::max(depth(rope->start), depth(rope->end)) < 0.0f) rope->SetEnabled(false);
    }
    for (const char* part : {"PostsFront", "TurnbucklesFront"})
        if (SceneObject* corner = arena.FindDeep(part)) corner->SetActive(false);
}

void AddCamera(const SceneObject& arena)
{
    SceneObject& object = SceneObject::Create("Camera");
    object.SetTag("MainCamera");
    object.SetPosition({0.0f, 1.25f, -5.4f});
    Camera& camera = object.Add<Camera>();
    camera.fieldOfView = 34.0f;
    camera.background = arena.Get<Atmosphere>()->haze;
}

void AddManagers()
{
    SceneObject& game = SceneObject::Create("Game");
    game.Add<CallBackManager>().m_isPlayer = true;
    game.Add<CallBackManager>();
    SceneObject& managers = SceneObject::Create("LevelManagers");
    auto& level = managers.Add<LevelManager>();
    level.m_playerEnergySystem = managers.Add<EnergySystem>();
    level.m_opponentEnergySystem = managers.Add<EnergySystem>();
}

/// As strong as all others, with the abilities that he has in the tables.
Ptr<CharacterDetails> Wrestler(Heap& roster, const std::string& name)
{
    Ptr<CharacterDetails> wrestler = BareFight::Wrestler(roster, name);
    const CharacterDetails* original = Warehouse::Current().m_CharMasterCollection.GetCharacterDetailsNameString(name);
    if (!original) return wrestler;
    wrestler->m_characterRarity = original->m_characterRarity;
    wrestler->m_characterColors = original->m_characterColors;
    wrestler->m_SharedAbility1 = original->m_SharedAbility1;
    wrestler->m_SharedAbility2 = original->m_SharedAbility2;
    wrestler->m_SigMoveAbility1 = original->m_SigMoveAbility1;
    wrestler->InitializeCharAbilities_Revamp();
    return wrestler;
}

void ChooseTeams()
{
    static GameManager& game = *new GameManager;
    if (!GameManager::m_instance) GameManager::m_instance = &game;
    GameManager::m_instance->m_currentFight = std::make_shared<FightBase>();
    GameManager::m_state = eGameState::GAME; // also where no menu led here: the fight's screens come up
    GameManager::m_instance->m_currentFight->m_oppList = {{.m_aiDifficulty = middling}};
    static Heap& roster = *new Heap; // until menus choose them
    std::vector<std::string> names{"Titan", "Falcon", "Oak", "Baker", "Comet", "Polar"};
    for (size_t i : {0u, 1u})
        std::swap(names[i],
                  names[static_cast<size_t>(Random::Range(static_cast<int>(i), static_cast<int>(names.size())))]);
    TagManager::Current().InitPlayerTagTeam({Wrestler(roster, names[0])}, "Player1");
    TagManager::Current().InitOpponentTagTeam({Wrestler(roster, names[1])}, "Player2");
}

Routine BuildFight(Scene& scene)
{
    const SceneObject& arena = ArenaSet::Build();
    OpenFront(arena);
    AddCamera(arena);
    AddManagers();
    ChooseTeams();
    SceneObject& hub = SceneObject::Create("KRN");
    hub.Add<KRN>().KRN_Config = std::make_shared<GlobalInfo>(*Resources::Load<GlobalInfo>("KRN/KRN_Config"));
    hub.Add<ComputerVerdicts>();
    hub.Add<Exhibition>().isForShow = scene.Name() == "Fight";
    co_return;
}

/// The one that he begins in the menu.
Routine BuildPlayersFight(Scene& scene)
{
    co_await BuildFight(scene);
    SceneObject::Create("MatchResult").Add<MatchResult>();
}

}

void RegisterFightScene()
{
    ComponentTypes::Register<Exhibition>("Exhibition");
    ComponentTypes::Register<MatchResult>("MatchResult");
    Scenes::Register("Fight", BuildFight);
    Scenes::Register("_Game", BuildPlayersFight);
}
