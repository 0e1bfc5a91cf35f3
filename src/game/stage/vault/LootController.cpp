#include "game/stage/vault/LootController.h"

#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Time.h"
#include "engine/ui/drawing/SpriteAtlas.h"
#include "engine/ui/tweens/Tweens.h"
#include "items/tables/Gacha.h"

#include <algorithm>
#include <cmath>

void LootController::Describe(Fields& f)
{
    MEMBERS(f, Lid, Sign);
    SKIPPED(f, _type, m_place, m_flight, m_time, m_tilt);
}

// --- Looks

void LootController::InitLoot(const Gacha& gacha)
{
    _type = gacha.m_eGachaCollectionType;
    for (MeshRenderer* part : Object().GetAllInChildren<MeshRenderer>(true)) {
        if (part->Name().ends_with("Tint")) part->tint = gacha.m_Color3D;
        if (part->Name().ends_with("Trim")) part->tint = gacha.m_Color3DOverlay;
        part->castsShadow = part->receivesShadow = false;
    }
    SetSign(gacha.m_Path2DOverlay2);
}

void LootController::SetSign(const std::string& sprite)
{
    const PicturePart* part = sprite.empty() ? nullptr : SpriteAtlas::Find(sprite);
    Sign->SetActive(part && part->texture);
    auto* picture = Sign->Get<MeshRenderer>();
    if (!Sign->IsSetActive() || !picture) return;
    Material& material = *picture->OwnMaterial();
    const Vec2 whole(static_cast<float>(part->texture->Width()), static_cast<float>(part->texture->Height()));
    const Vec4& rect = part->rect; // left, bottom, right and top in pixels, counted from the texture's top left corner
    material.texture = part->texture;
    material.textureArea = {(rect.z - rect.x) / whole.x, (rect.y - rect.w) / whole.y, rect.x / whole.x,
                            1.0f - rect.y / whole.y};
    material.emissive = {0.35f, 0.35f, 0.35f, 1.0f};
    material.isTransparent = true;
}

// --- Place

void LootController::EnableLoot(SceneObject& place)
{
    m_place = place;
    m_flight = {};
    m_time = m_tilt = 0.0f;
    Lid->SetLocalRotation({1.0f, 0.0f, 0.0f, 0.0f});
    Object().SetLocalScale(Vec3(0.0f));
    TweenScale::Begin(Object(), 0.25f, Vec3(0.8f), {.ease = Ease::BackOut});
    Object().SetActive(true);
    MoveToScreenPlace(1.0f);
}

void LootController::DisableLoot()
{
    m_place = {};
    m_flight = {};
    Object().SetActive(false);
}

void LootController::MoveLoot(const SceneObject& target, float seconds)
{
    m_place = {};
    m_flight = {.from = Object().Position(),
                .to = target.Position(),
                .turned = Object().Rotation(),
                .arrives = target.Rotation(),
                .scale = Object().LocalScale().x,
                .seconds = seconds};
    Object().SetActive(true);
}

void LootController::ResetLoot(Vec3 position, Quat rotation, float scale)
{
    m_place = {};
    m_flight = {};
    Object().SetPosition(position);
    Object().SetRotation(rotation);
    TweenScale::Begin(Object(), 0.0f, Vec3(scale));
    Lid->SetLocalRotation({1.0f, 0.0f, 0.0f, 0.0f});
    Object().SetActive(true);
}

void LootController::SpringOpen()
{
    constexpr float seconds = 0.45f, degrees = 86.0f, squeeze = 0.12f;
    const Vec3 scale = Object().LocalScale();
    Object().SetLocalScale(scale * Vec3(1.0f + squeeze, 1.0f - squeeze, 1.0f + squeeze));
    TweenScale::Begin(Object(), seconds, scale, {.ease = Ease::BackOut});
    TweenRotation::Begin(*Lid, seconds, {degrees, 0.0f, 0.0f}, {.ease = Ease::BackOut});
}

void LootController::OnFrame()
{
    if (m_place) MoveToScreenPlace(Time::UnscaledDelta());
    if (m_flight.seconds > 0.0f) Fly(Time::UnscaledDelta());
}

/// Moves the case to the place in front of the camera that corresponds to its place on the screen.
void LootController::MoveToScreenPlace(float step)
{
    // metres from the camera; how fast the case follows (14: by 14% of the remaining way in each hundredth of a
    // second); largest lean in degrees; degrees of lean per metre
    constexpr float distance = 5.4f, follows = 14.0f, mostTilt = 40.0f, tiltsBy = 90.0f;
    // metres by which the case hovers up and down; metres from its bottom to its middle
    constexpr float rises = 0.035f, middle = 0.32f;
    const Camera *seesPlace = Camera::ForLayer(Layers::UI), *viewer = Camera::Main();
    if (!seesPlace || !viewer) return;
    Vec3 point = seesPlace->WorldToScreen(m_place->Position());
    point.z = distance;
    m_time += step;
    const Vec3 wanted =
        viewer->ScreenToWorld(point) + Vec3(0.0f, rises * std::sin(2.0f * m_time) - middle * 0.8f, 0.0f);
    const Vec3 away = wanted - Object().Position();
    const float part = std::min(follows * step, 1.0f);
    m_tilt += (std::clamp(-away.x * tiltsBy, -mostTilt, mostTilt) - m_tilt) * part;
    Object().SetPosition(Object().Position() + away * part);
    Object().SetRotation(FromEuler({-8.0f, 180.0f + 24.0f * std::sin(0.7f * m_time), m_tilt}));
}

void LootController::Fly(float step)
{
    // degrees by which the case turns over on its flight; metres by which it rises in the middle of the flight
    constexpr float turns = 360.0f, arch = 0.5f;
    constexpr float arrivesAs = 1.2f; // the size of a case that stands in the vault by itself
    m_flight.time = std::min(m_flight.time + step, m_flight.seconds);
    const float part = m_flight.time / m_flight.seconds, smooth = glm::smoothstep(0.0f, 1.0f, part);
    Object().SetPosition(glm::mix(m_flight.from, m_flight.to, smooth) +
                         Vec3(0.0f, arch * std::sin(3.14159f * part), 0.0f));
    Object().SetRotation(glm::slerp(m_flight.turned, m_flight.arrives, smooth) *
                         FromEuler({turns * smooth, 0.0f, 0.0f}));
    Object().SetLocalScale(Vec3(glm::mix(m_flight.scale, arrivesAs, smooth)));
    if (part >= 1.0f) m_flight = {};
}
