#include "game/arena/ArenaSet.h"

#include "engine/data/Resources.h"
#include "engine/render/Crowd.h"
#include "engine/render/Material.h"
#include "engine/render/Model.h"
#include "engine/render/Rope.h"
#include "engine/render/StageLights.h"
#include "engine/render/TautSheet.h"
#include "game/arena/CrowdMood.h"

/// Ropes that can swing take the place of the model's stiff ones.
static void HangRopes(SceneObject& ring)
{
    constexpr float half = 3.05f;
    constexpr Vec2 corners[] = {{half, half}, {half, -half}, {-half, -half}, {-half, half}};
    struct Height
    {
        const char* name;
        float meters;
        Color color;
    };
    constexpr Color white{0.91f, 0.91f, 0.93f}, red{0.77f, 0.13f, 0.17f};
    for (const Height& height :
         {Height{"RopesTop", 1.28f, white}, {"RopesMiddle", 0.88f, red}, {"RopesBottom", 0.48f, white}}) {
        SceneObject* stiff = ring.Find(height.name);
        if (!stiff) continue;
        std::shared_ptr<Material> material = stiff->Get<MeshRenderer>()->materials.front()->Copy();
        material->color = height.color;
        stiff->SetActive(false);
        for (int side = 0; side < 4; ++side) {
            Vec2 from = corners[side], to = corners[(side + 1) % 4];
            Rope& rope = SceneObject::Create("Rope", &ring).Add<Rope>();
            rope.start = {from.x, height.meters, from.y};
            rope.end = {to.x, height.meters, to.y};
            rope.materials = {material};
        }
    }
}

/// The mat that gives way takes the place of the stiff one.
static void StretchMat(SceneObject& ring)
{
    if (SceneObject* stiff = ring.Find("Mat"))
        SceneObject::Create("TautMat", &ring).Add<TautSheet>().Replace(*stiff->Get<MeshRenderer>());
}

SceneObject& ArenaSet::Build()
{
    std::shared_ptr<Model> model = Resources::Load<Model>("arenas/Arena");
    SceneObject& arena = model ? model->Instantiate() : SceneObject::Create("Arena");
    if (SceneObject* ring = arena.Find("Ring")) {
        HangRopes(*ring);
        StretchMat(*ring);
    }
    arena.SetRotation(FromEuler({0.0f, 180.0f, 0.0f})); // its open side to the camera
    StageLights::Add(arena);
    Crowd& crowd = SceneObject::Create("Crowd", &arena).Add<Crowd>();
    if (!crowd.Load("arenas/Crowd")) crowd.SetEnabled(false);
    crowd.Object().Add<CrowdMood>();
    return arena;
}
