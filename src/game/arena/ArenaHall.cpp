#include "game/arena/ArenaHall.h"

#include "engine/data/Resources.h"
#include "engine/render/lights/StageLights.h"
#include "engine/render/models/Crowd.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/render/models/Model.h"
#include "fight/presentation/BigScreen.h"

void ArenaHall::Build(SceneObject& arena, const std::string& name)
{
    if (SceneObject* before = arena.Find("Hall")) before->DestroyNow();
    const std::string path = "arenas/halls/" + name;
    const std::shared_ptr<Model> model = Resources::Load<Model>(path);
    if (!model) return;
    SceneObject& hall = SceneObject::Create("Hall", &arena);
    model->AddTo(hall);
    StageLights::LightHall(hall);
    if (auto* crowd = arena.GetInChildren<Crowd>(true)) crowd->SetEnabled(crowd->Load("arenas/Crowd", path));

    auto* screen = arena.GetInChildren<BigScreen>(true);
    if (!screen) return;
    if (const SceneObject* place = hall.Find("ScreenPlace")) screen->Object().SetLocalPose(place->LocalPose());
    if (const SceneObject* sign = hall.Find("Screen")) screen->sign = sign->Get<MeshRenderer>();
}
