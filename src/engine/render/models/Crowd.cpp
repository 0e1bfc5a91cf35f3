/*
 * Draws a crowd as instances of a model's meshes and lets camera flashes light up in it. Load
 * fills the model and the spectators; OnFrame ages the flashes and starts new ones at random;
 * AddTo sorts the visible spectators by kind into m_seen and adds one draw item for each kind in
 * view, then the flashes. A spectator's size, clothes and phase come from its index, so nothing
 * about them is stored and they stay the same from frame to frame.
 */
#include "engine/render/models/Crowd.h"

#include "engine/base/Fields.h"
#include "engine/base/program/Log.h"
#include "engine/data/Gltf.h"
#include "engine/data/Resources.h"
#include "engine/render/effects/GlowPicture.h"
#include "engine/render/models/Model.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <algorithm>

static constexpr float flashSeconds = 0.12f;

/// What spectators wear: no colour is so common that a row of seats looks like a team.
static constexpr Vec3 clothes[] = {
    {0.86f, 0.20f, 0.22f}, {1.05f, 1.02f, 0.96f}, {0.24f, 0.42f, 0.86f}, {0.24f, 0.25f, 0.31f}, {0.62f, 0.64f, 0.68f},
    {0.24f, 0.58f, 0.42f}, {0.96f, 0.70f, 0.22f}, {0.50f, 0.34f, 0.74f}, {0.40f, 0.54f, 0.74f}, {0.94f, 0.48f, 0.22f},
    {0.22f, 0.66f, 0.72f}, {0.90f, 0.50f, 0.64f}, {0.52f, 0.36f, 0.26f}};

void Spectator::Describe(Fields& f) { MEMBERS(f, position, turn, kind); }

void Crowd::Describe(Fields& f)
{
    MEMBERS(f, model, spectators, excitement, flashesPerSecond);
    SKIPPED(f, m_seen, m_flashes, m_nextFlash, m_random);
}

bool Crowd::Load(std::string_view people, std::string_view places)
{
    std::optional<std::string> text = Resources::ReadFile(std::string(places) + ".json");
    Result<Json> list = text ? Json::Parse(*text) : Failure{"it is missing"};
    if (!list) Log::Error(std::string(places) + ".json: " + list.Error());
    // The model is replaced even if the list of places failed; the spectators are kept unless both
    // succeeded.
    model = Resources::Load<Model>(people);
    if (!list || !model) return false;
    spectators.clear();
    for (const Json& place : list->AllItems())
        spectators.push_back({Gltf::FromFile(Vec3(place["x"].Float(), place["y"].Float(), place["z"].Float())),
                              -place["yaw"].Float(), place["kind"].Int()});
    return true;
}

void Crowd::TakePicture(float delay)
{
    // There must be at least one spectator, or this divides by zero; both callers check that
    // first.
    const Spectator& by = spectators[m_random() % spectators.size()];
    // The delay is added to the flash's own time: with 0.3 s it starts at 0.42 and stays unseen
    // until 0.12 is left.
    m_flashes.push_back({by.position + Vec3(0.0f, 1.25f, 0.0f), flashSeconds + delay});
}

void Crowd::TakePictures(int count)
{
    constexpr float within = 0.5f; // seconds
    for (int i = 0; i < count && !spectators.empty(); ++i)
        TakePicture(std::uniform_real_distribution<float>(0.0f, within)(m_random));
}

void Crowd::OnFrame()
{
    for (Flash& flash : m_flashes) flash.secondsLeft -= Time::Delta();
    std::erase_if(m_flashes, [](const Flash& flash) { return flash.secondsLeft <= 0.0f; });
    if (spectators.empty() || flashesPerSecond <= 0.0f) return;
    m_nextFlash -= Time::Delta();
    // A long frame can owe several flashes. Adding to the remainder, instead of setting it, keeps
    // the average rate; at 2 per second the gaps average 0.5 s.
    while (m_nextFlash <= 0.0f) {
        TakePicture(0.0f);
        m_nextFlash += std::exponential_distribution<float>(flashesPerSecond)(m_random);
    }
}

void Crowd::AddTo(SceneView& view)
{
    if (!model) return;
    m_seen.resize(model->Nodes().size());
    // Emptying the inner lists keeps their memory for the next camera or frame.
    for (auto& kind : m_seen) kind.clear();
    const Mat4& toWorld = Object().LocalToWorld();
    for (size_t i = 0; i < spectators.size(); ++i) {
        const Spectator& spectator = spectators[i];
        Vec3 middle = Vec3(toWorld * Vec4(spectator.position + Vec3(0.0f, 0.8f, 0.0f), 1.0f));
        // Tests a sphere around the body's middle, 0.8 above its place, so that spectators partly
        // in view are still drawn.
        if (!view.frustum.Sees(middle, 1.1f)) continue;
        // Negative kinds count as 0, and kinds beyond the last node start again: with 4 nodes, 5
        // becomes 1.
        auto kind = static_cast<size_t>(std::max(spectator.kind, 0)) % m_seen.size();
        // Neighbours differ in their size, their clothes, and the moment of their movement.
        const auto chance = [i](float step) { return glm::fract(static_cast<float>(i + 1) * step); };
        const float phase = chance(0.618034f), high = 0.86f + 0.24f * chance(0.754878f);
        const Vec3 size(0.93f + 0.17f * chance(0.569840f), high, 0.95f);
        Pose pose{spectator.position, FromEuler(Vec3(0.0f, spectator.turn, 0.0f)), size};
        // The fraction is below 1, so the index stays within the 13 colours: for the first
        // spectator 0.414 * 13 = 5.38, which gives 5.
        const auto worn = static_cast<size_t>(chance(0.414214f) * static_cast<float>(std::size(clothes)));
        m_seen[kind].emplace_back(toWorld * ToMatrix(pose), Vec4(clothes[worn], phase));
    }
    for (size_t kind = 0; kind < m_seen.size(); ++kind) {
        const Model::Node& node = model->Nodes()[kind];
        if (m_seen[kind].empty() || !node.mesh) continue;
        DrawItem item;
        item.mesh = node.mesh.get();
        // Only the node's first material is used, for the whole mesh.
        item.material = node.materials.front().get();
        item.crowd = m_seen[kind];
        item.excitement = excitement;
        view.items.push_back(item);
    }
    AddFlashes(view);
}

void Crowd::AddFlashes(SceneView& view) const
{
    if (m_flashes.empty()) return;
    std::vector<CanvasVertex>& quads = view.Quads(GlowPicture(), CanvasBlend::Additive);
    for (const Flash& flash : m_flashes) {
        float strength = flash.secondsLeft / flashSeconds;
        // Above 1 the flash is still waiting for its delay to pass.
        if (strength > 1.0f) continue;
        // The highest byte holds the alpha: at half strength 127. The glow shrinks and fades
        // together.
        auto alpha = static_cast<uint32_t>(strength * 255.0f) << 24;
        Vec3 place = Object().ToWorld(flash.position);
        view.AddBillboard(quads, place, Vec2(1.3f * strength), 0.0f, 0xFFEEDD | alpha);
        view.AddBillboard(quads, place, Vec2(2.2f, 0.12f) * strength, 0.0f, 0xFFEEDD | alpha);
    }
}
