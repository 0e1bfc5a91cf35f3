/*
 * Registers two scenes and the component types that they need. Both routines start with
 * ArenaSet::Build; the "Arena" scene then adds two waiting fighters, lets them watch each other
 * and frames them with a camera, while the menu background leaves the rest to MenuStage. The
 * fighters must exist before they can be linked and framed, and the arena before the camera, which
 * takes its background from it.
 */
#include "game/arena/ArenaScene.h"

#include "engine/data/Resources.h"
#include "engine/render/Camera.h"
#include "engine/render/lights/Atmosphere.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/presentation/WaitingFighter.h"
#include "game/arena/ArenaSet.h"
#include "game/arena/CrowdMood.h"
#include "game/arena/FramingCamera.h"
#include "game/arena/WatchfulHead.h"
#include "game/stage/MenuStage.h"

namespace {

SceneObject& AddFighter(const char* figure, eCharacterColors kind, float x, float wait)
{
    SceneObject& object = SceneObject::Create(figure);
    object.SetPosition({x, 0.0f, 0.0f});
    // The sign of x decides the turn: -0.85 gives 118 degrees and 0.85 gives -118, so a fighter at
    // exactly 0 would be turned like the right one.
    object.SetRotation(
        // the fighters are turned to each other, and a little to the camera
        FromEuler({0.0f, x < 0.0f ? 118.0f : -118.0f, 0.0f}));
    WaitingFighter& fighter = object.Add<WaitingFighter>();
    fighter.looks = Resources::Load<ObjectTemplate>(std::string("characters/") + figure);
    fighter.StandAs(kind);
    fighter.secondsToFirst = wait;
    CrowdMood::CheerForGesturesOf(fighter);
    return object;
}

void WatchEachOther(SceneObject& left, SceneObject& right)
{
    // Runs twice with the roles swapped, so both heads get the other fighter as their target.
    for (auto [who, whom] : {std::pair{&left, &right}, {&right, &left}}) {
        WatchfulHead& head = who->Add<WatchfulHead>();
        head.watched = *whom;
        head.widestTurn = 10.0f; // turns the head only slightly, which keeps the face visible to the player
    }
}

void AddCamera(const SceneObject& arena, SceneObject& left, SceneObject& right)
{
    SceneObject& object = SceneObject::Create("Camera");
    object.SetTag("MainCamera");
    Camera& camera = object.Add<Camera>();
    camera.fieldOfView = 52.0f;
    // ArenaLook::ApplyLook adds the Atmosphere during ArenaSet::Build, so the look must have been
    // applied before this is read.
    camera.background = arena.Get<Atmosphere>()->haze; // the picture's background has the colour of the hall's far end
    FramingCamera& framing = object.Add<FramingCamera>();
    framing.left = left;
    framing.right = right;
}

Routine BuildMenuBackground(Scene&)
{
    ArenaSet::Build();
    MenuStage::Build();
    co_return;
}

Routine BuildArenaToLookAt(Scene&)
{
    SceneObject& arena = ArenaSet::Build();
    SceneObject& falcon = AddFighter("Falcon", eCharacterColors::HIGHFLYER, -0.85f, 5.0f);
    SceneObject& titan = AddFighter("Titan", eCharacterColors::POWERHOUSE, 0.85f, 9.0f);
    WatchEachOther(falcon, titan);
    AddCamera(arena, falcon, titan);
    co_return;
}

}

void RegisterArenaScene()
{
    ComponentTypes::Register<CrowdMood>("CrowdMood");
    ComponentTypes::Register<FramingCamera>("FramingCamera");
    ComponentTypes::Register<WaitingFighter>("WaitingFighter");
    ComponentTypes::Register<WatchfulHead>("WatchfulHead");
    RegisterMenuStageTypes();
    Scenes::Register("Arena", BuildArenaToLookAt);
    Scenes::Register("_MenuBackground", BuildMenuBackground);
}
