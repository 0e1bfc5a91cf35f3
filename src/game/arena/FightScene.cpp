#include "game/arena/FightScene.h"

#include "core/graphics/PostProcessingScriptable.h"
#include "core/helpers/SceneIdentifier.h"
#include "engine/anim/MotionSmoother.h"
#include "engine/render/Camera.h"
#include "engine/render/lights/Atmosphere.h"
#include "engine/render/models/Rope.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Scenes.h"
#include "fight/ai/ComputerVerdicts.h"
#include "fight/camera/IntroFlight.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/MatchSetUp.h"
#include "fight/flow/ReplayManager.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "game/arena/ArenaSet.h"
#include "game/arena/BareFight.h"
#include "game/arena/CornerPartners.h"
#include "game/arena/Exhibition.h"
#include "game/arena/Pairing.h"
#include "roster/CharacterDetails.h"
#include "services/logging/GameLog.h"

#include <algorithm>

namespace {

constexpr int middling = 50; // difficulty of the opponents in percent

// --- The arena, which comes up beside the fight

/// Hides the ropes between the camera and the ring, which would cover the wrestlers.
void OpenFront(const SceneObject& arena)
{
    // the search must include inactive objects, since all objects are inactive while their scene is built
    constexpr bool withInactive = true;
    for (Rope* rope : arena.GetAllInChildren<Rope>(withInactive)) {
        const SceneObject& object = rope->Object();
        const auto depth = [&](Vec3 end) { return (object.Position() + object.Rotation() * end).z; };
        if (std::max(depth(rope->start), depth(rope->end)) < 0.0f) rope->SetEnabled(false);
    }
}

Routine BuildArena(eScene look)
{
    const SceneObject& arena = ArenaSet::Build(look);
    OpenFront(arena);
    if (Camera* camera = Camera::Main()) camera->background = arena.Get<Atmosphere>()->haze;
    co_return;
}

void RegisterArenas()
{
    for (int i = static_cast<int>(eScene::ARENA_1); i < static_cast<int>(eScene::MAX); ++i) {
        const auto arena = static_cast<eScene>(i);
        Scenes::Register(SceneIdentifier::GetSceneString(arena), [arena](Scene&) { return BuildArena(arena); });
    }
}

// --- The fight

void AddCamera()
{
    SceneObject& object = SceneObject::Create("Camera");
    object.SetTag("MainCamera");
    object.SetPosition({0.0f, 1.25f, -5.4f});
    object.Add<Camera>().fieldOfView = 34.0f;
    object.Add<PostProcessingScriptable>();
    object.Add<MotionSmoother>();
}

LevelManager& AddManagers(eScene arena)
{
    LevelManager& level = BareFight::AddManagers();
    level.Object().Add<ReplayManager>();
    level.m_introFlight = SceneObject::Create("IntroFlight").Add<IntroFlight>();
    level.m_currentArena = arena;
    return level;
}

TagTeam::Characters TeamOf(const std::vector<std::string>& names)
{
    static Heap& roster = *new Heap;
    TagTeam::Characters team;
    for (const std::string& name : names) team.push_back(BareFight::Wrestler(roster, name));
    return team;
}

/// The arena of a fight that no episode has chosen. The same wrestlers always meet in the same one.
eScene ArenaFor(const Pairing::Teams& names)
{
    constexpr eScene different[] = {eScene::ARENA_3, eScene::ARENA_2, eScene::ARENA_1, eScene::ARENA_5};
    if (Pairing::arena > 0) return static_cast<eScene>(static_cast<int>(eScene::ARENA_1) + Pairing::arena - 1);
    size_t letters = 0;
    for (const auto& team : names)
        for (const std::string& name : team) letters += name.size();
    return different[letters % std::size(different)];
}

/// Draws both teams at random, and returns where they fight.
eScene ChooseTeams()
{
    static GameManager& game = *new GameManager;
    if (!GameManager::m_instance) GameManager::m_instance = &game;
    // a scene that wasn't opened from the menus must set this state, so that the fight's screens open
    GameManager::m_state = eGameState::GAME;
    const Pairing::Teams names = Pairing::Draw();
    const TagTeam::Characters players = TeamOf(names[0]), opponents = TeamOf(names[1]);
    for (const auto& opponent : opponents)
        for (const auto& player : players) MatchSetUp::ChangeOpponentsLooks(*player, *opponent);
    TagManager& teams = TagManager::Current();
    teams.InitPlayerTagTeam(players, "Player1");
    teams.InitOpponentTagTeam(opponents, "Player2");

    const auto fight = GameManager::m_instance->m_currentFight = std::make_shared<FightBase>();
    fight->m_matchType = Pairing::rules;
    fight->m_fightType = BareFight::KindOf(*teams.m_playerTagTeam);
    for (const Ptr<CharacterDetails>& opponent : teams.m_opponentTagTeam->m_CharDetailsList)
        fight->m_oppList.push_back({.m_aiBehaviour = opponent->m_aiType, .m_aiDifficulty = middling});
    return ArenaFor(names);
}

/// Reads the settings of fights. They are empty if the file can't be read; the match then returns to the menu.
std::shared_ptr<GlobalInfo> FightSettings()
{
    const auto settings = Resources::Load<GlobalInfo>("KRN/KRN_Config");
    if (!settings) GameLog::Error("The settings of all fights can't be read: KRN/KRN_Config");
    return settings ? std::make_shared<GlobalInfo>(*settings) : std::make_shared<GlobalInfo>();
}

void AddFight(eScene arena, bool isForShow)
{
    AddCamera();
    AddManagers(arena).m_isForShow = isForShow;
    SceneObject& hub = SceneObject::Create("KRN");
    hub.Add<KRN>().KRN_Config = FightSettings();
    hub.Add<ComputerVerdicts>();
    SceneObject::Create("Corners").Add<CornerPartners>();
    if (isForShow) hub.Add<Exhibition>();
}

Routine BuildShow(Scene&)
{
    AddFight(ChooseTeams(), true);
    co_return;
}

/// Builds the fight that the player has chosen. The teams were set before the scene was loaded.
Routine BuildPlayersFight(Scene&)
{
    AddFight(eScene::ARENA_3, false);
    co_return;
}

}

void RegisterFightScene()
{
    ComponentTypes::Register<Exhibition>("Exhibition");
    Scenes::Register("Fight", BuildShow);
    Scenes::Register("_Game", BuildPlayersFight);
    RegisterArenas();
}
