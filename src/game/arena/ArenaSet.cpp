/*
 * Assembles the arena from the ring model: the manager with its docks, ropes and flexible mat
 * comes first, then the show lights, the crowd and the look, which builds the hall. The order
 * matters, since ApplyLook colours the ropes, lamps and beams that it finds under the arena, and
 * the list of beams to turn off is gathered after that. Ropes, scripts and corners share one
 * numbering of the ring's sides.
 */
#include "game/arena/ArenaSet.h"

#include "core/graphics/QualityCheck.h"
#include "engine/data/Resources.h"
#include "engine/render/Camera.h"
#include "engine/render/lights/Light.h"
#include "engine/render/lights/LightBeam.h"
#include "engine/render/lights/StageLights.h"
#include "engine/render/models/Crowd.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/Model.h"
#include "engine/render/models/Rope.h"
#include "engine/render/models/TautSheet.h"
#include "fight/effects/ArensVfxDock.h"
#include "fight/presentation/ArenaManager.h"
#include "fight/presentation/BigScreen.h"
#include "fight/presentation/RingCorners.h"
#include "fight/presentation/ropes/MultiRopeController.h"
#include "fight/presentation/ropes/RopeController.h"
#include "fight/presentation/ropes/RopeScript.h"
#include "game/arena/ArenaLook.h"
#include "game/arena/CrowdMood.h"
#include "game/arena/MomentSet.h"

#include <array>
#include <cmath>
#include <span>

namespace {

constexpr float ropeEnds = 3.05f; // metres from the ring's middle to the ropes' ends

/// The ring has four sides: left, back, right and front, as seen by the camera.
constexpr int sides = 4;
// Entries of both tables belong together: side i runs from corners[i] to the next corner, and
// outwards[i] points out through it. Side 0 goes from (1, 1) to (1, -1), so it faces +x. That is
// the left side because Build turns the arena by 180 degrees, which takes +x to -x.
constexpr Vec3 outwards[sides] = {{1.0f, 0.0f, 0.0f}, {0.0f, 0.0f, -1.0f}, {-1.0f, 0.0f, 0.0f}, {0.0f, 0.0f, 1.0f}};
constexpr Vec2 corners[sides] = {{1.0f, 1.0f}, {1.0f, -1.0f}, {-1.0f, -1.0f}, {-1.0f, 1.0f}};

/// Replaces the model's stiff ropes by ones that can swing.
void HangRopes(SceneObject& ring, std::span<RopeScript* const> owners)
{
    struct Height
    {
        const char* name;
        float meters;
        Color color;
    };
    constexpr Color white{0.91f, 0.91f, 0.93f}, red{0.77f, 0.13f, 0.17f};
    // ArenaLook::ColorRopes later tells the middle rope by its height: 0.88 lies between its
    // limits 0.7 and 1.1, while 1.28 and 0.48 lie outside. Heights and limits must be changed
    // together. The colours here last until a look is applied.
    for (const Height& height :
         {Height{"RopesTop", 1.28f, white}, {"RopesMiddle", 0.88f, red}, {"RopesBottom", 0.48f, white}}) {
        SceneObject* stiff = ring.Find(height.name);
        if (!stiff) continue;
        // One copy serves the four ropes of a height, and leaves the material of the model as it
        // is.
        std::shared_ptr<Material> material = stiff->Get<MeshRenderer>()->materials.front()->Copy();
        material->color = height.color;
        stiff->SetActive(false);
        for (int side = 0; side < sides; ++side) {
            // The remainder closes the ring: side 3 starts at (-3.05, 3.05) and ends at corner 0,
            // (3.05, 3.05).
            const Vec2 from = corners[side] * ropeEnds, to = corners[(side + 1) % sides] * ropeEnds;
            Rope& rope = SceneObject::Create("Rope", &ring).Add<Rope>();
            rope.start = {from.x, height.meters, from.y};
            rope.end = {to.x, height.meters, to.y};
            rope.materials = {material};
            owners[static_cast<size_t>(side)]->m_ropes.emplace_back(rope);
        }
    }
}

/// Mirrors the lettering for a mirrored camera, so that it stays readable.
class Lettering : public Component
{
public:
    void OnFrame() override
    {
        const Camera* viewer = Camera::Main();
        // The flip along x cancels that of a mirrored camera; without a main camera, the mat keeps
        // its normal scale.
        Object().SetLocalScale({viewer && viewer->isMirrored ? -1.0f : 1.0f, 1.0f, 1.0f});
    }
};

/// Replaces the model's stiff mat by a flexible one.
TautSheet* StretchMat(SceneObject& ring)
{
    SceneObject* stiff = ring.Find("Mat");
    if (!stiff) return nullptr;
    SceneObject& mat = SceneObject::Create("TautMat", &ring);
    auto& sheet = mat.Add<TautSheet>();
    sheet.Replace(*stiff->Get<MeshRenderer>());
    mat.Add<Lettering>();
    return &sheet;
}

MultiRopeController& AddRopes(SceneObject& ring)
{
    SceneObject& object = SceneObject::Create("StandardRopes", &ring);
    std::array<RopeScript*, sides> scripts{};
    for (size_t side = 0; side < scripts.size(); ++side) {
        SceneObject& owner = SceneObject::Create("Side", &object);
        owner.SetLocalRotation(TurnTowards(outwards[side]));
        scripts[side] = &owner.Add<RopeScript>();
    }
    HangRopes(ring, scripts);
    auto& ropes = object.Add<RopeController>();
    // The indices follow the order of `outwards`, in which HangRopes has filled the scripts.
    ropes.m_leftRope = scripts[0];
    ropes.m_backRope = scripts[1];
    ropes.m_rightRope = scripts[2];
    ropes.m_frontRope = scripts[3];
    ropes.m_ZOVMat = Resources::Load<Material>("arenas/ShowRopes");
    auto& all = ring.Add<MultiRopeController>();
    all.m_ropeController.emplace_back(ropes);
    return all;
}

ArensVfxDock& AddDocks(SceneObject& arena)
{
    auto& docks = arena.Add<ArensVfxDock>();
    const auto add = [&](eVFXArenaDocks dock, std::initializer_list<Vec3> places) {
        // The new entry is filled through back() below, so nothing else may be added to the list
        // in between.
        docks.m_dockList.push_back({dock, {}});
        for (Vec3 place : places) {
            SceneObject& object = SceneObject::Create("Dock", &arena);
            object.SetLocalPosition(place);
            docks.m_dockList.back().m_dockObjects.emplace_back(object);
        }
    };
    constexpr float post = 1.3f, above = 5.0f;
    add(eVFXArenaDocks::Turnbuckles, {{ropeEnds, post, ropeEnds},
                                      {ropeEnds, post, -ropeEnds},
                                      {-ropeEnds, post, -ropeEnds},
                                      {-ropeEnds, post, ropeEnds}});
    add(eVFXArenaDocks::RingCenter, {Vec3(0.0f)});
    add(eVFXArenaDocks::Ring_Up, {{0.0f, above, 0.0f}});
    return docks;
}

ArenaManager& AddManager(SceneObject& arena)
{
    auto& manager = arena.Add<ArenaManager>();
    manager.m_mainScreen = SceneObject::Create("BigScreen", &arena).Add<BigScreen>();
    manager.m_arenaVFXDocks = AddDocks(arena);
    MomentSet::Add(arena, manager);
    if (SceneObject* ring = arena.Find("Ring")) {
        manager.m_multiRopeController = AddRopes(*ring);
        const RopeController& ropes = *manager.m_multiRopeController->m_ropeController.front();
        // HangRopes begins with RopesTop, so the first rope is the top one if the model has it.
        // The list is empty if the model has none of the ropes.
        if (!ropes.m_backRope->m_ropes.empty()) manager.m_mainScreen->ropeInFront = ropes.m_backRope->m_ropes.front();
        manager.m_matRenderer = StretchMat(*ring);
        ring->Add<RingCorners>();
        manager.RingObjects = {*ring};
    }
    return manager;
}

}

SceneObject& ArenaSet::Build(eScene look)
{
    SceneObject& arena = SceneObject::Create("Arena");
    if (const std::shared_ptr<Model> ring = Resources::Load<Model>("arenas/Ring")) ring->AddTo(arena);
    ArenaManager& manager = AddManager(arena);
    arena.SetRotation(FromEuler({0.0f, 180.0f, 0.0f})); // turns the hall's open side to the camera
    StageLights::Add(arena);
    // `true` includes inactive objects, which the arena's objects still are while their scene is
    // built.
    for (Light* light : arena.GetAllInChildren<Light>(true))
        if (light->castsShadow) light->Object().Add<ShadowSettings>();
    SceneObject& crowd = SceneObject::Create("Crowd", &arena);
    crowd.Add<Crowd>();
    crowd.Add<CrowdMood>();
    arena.Add<ArenaLook>().ApplyLook(look);
    // Comes after ApplyLook, so that beams which the hall may bring are in the list, too.
    for (LightBeam* beam : arena.GetAllInChildren<LightBeam>(true)) manager.m_turnOffOnLow.emplace_back(beam->Object());
    return arena;
}
