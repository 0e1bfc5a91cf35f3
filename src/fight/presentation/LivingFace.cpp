#include "fight/presentation/LivingFace.h"

#include "engine/base/Fields.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/SkinnedMesh.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/presentation/Scattered.h"

#include <algorithm>
#include <cmath>

// The pairs of eyes in the picture of all eyes and mouths, in the order in which tools/art/kit.py lists them.
enum class LivingFace::Eyes : int
{
    // each of the first three is followed by two more, in which the eyes look to the left and to the right
    Plain,
    Fierce = 3,
    Bright = 6,
    Squeezed = 9,
    Shut,
    Dazed
};
enum class LivingFace::Mouth : int
{
    Plain,
    Panting,
    Gritted,
    Screaming,
    Grinning,
    Slack,
    Sad,
    Pressed
};

namespace {

constexpr int columns = 4, rows = 5; // number of columns and rows of cells on the picture
constexpr float secondsToChange = 0.1f;

/// Where a cell (a pair of eyes, or a mouth) lies in the picture of all cells, relative to the first one.
Vec4 AreaOf(int cell)
{
    const float right = static_cast<float>(cell % columns) / columns, down = static_cast<float>(cell / columns) / rows;
    return {1.0f, 1.0f, right, -down};
}

}

LivingFace::Look LivingFace::LookOf(eFace face)
{
    switch (face) {
    case eFace::Calm:
        break;
    case eFace::Fight:
        return {Eyes::Fierce, Mouth::Pressed};
    case eFace::Strain:
        return {Eyes::Fierce, Mouth::Gritted};
    case eFace::Shout:
        return {Eyes::Fierce, Mouth::Screaming};
    case eFace::Pain:
        return {Eyes::Squeezed, Mouth::Screaming};
    case eFace::Brace:
        return {Eyes::Squeezed, Mouth::Gritted};
    case eFace::Alarm:
        return {Eyes::Bright, Mouth::Screaming};
    case eFace::Triumph:
        return {Eyes::Bright, Mouth::Grinning};
    case eFace::Dazed:
        return {Eyes::Dazed, Mouth::Slack};
    case eFace::Out:
        return {Eyes::Shut, Mouth::Slack};
    case eFace::Beaten:
        return {Eyes::Shut, Mouth::Sad};
    }
    return {Eyes::Plain, Mouth::Plain};
}

void LivingFace::Part::Show(int wanted, float seconds)
{
    if (!look) return;
    if (wanted != next) {
        if (wanted == cell) { // the wanted cell is the one that is fading out, so the fade changes its direction
            std::swap(cell, next);
            fade = 1.0f - fade;
        } else {
            if (fade > 0.5f) cell = next; // fades from whichever of the two cells is more visible now
            next = wanted;
            fade = 0.0f;
        }
    }
    if (next != cell) fade += seconds / secondsToChange;
    if (next == cell || fade >= 1.0f) {
        cell = next;
        fade = 0.0f;
    }
    look->textureArea = AreaOf(cell);
    look->nextArea = AreaOf(next);
    look->fade = fade;
}

void LivingFace::Describe(Fields& f)
{
    SKIPPED(f, m_neck, m_head, m_jaw, m_watched, m_eyes, m_mouth, m_open, m_turn, m_seconds, m_nextBlink, m_nextGlance,
            m_isTired, m_worn, m_pose, m_picture);
}

/// Takes the materials at once: a fight that rewinds expects the mesh to keep those that it began with.
void LivingFace::OnCreated()
{
    m_neck = Object().FindDeep("Neck");
    m_head = Object().FindDeep("Head");
    m_jaw = Object().FindDeep("Jaw");
    for (SkinnedMesh* mesh : Object().GetAllInChildren<SkinnedMesh>(true))
        for (size_t i = 0; i < mesh->materials.size(); ++i) {
            const std::string& name = mesh->materials[i]->Name();
            Part* part = name == "Eyes" ? &m_eyes : name == "Mouth" ? &m_mouth : nullptr;
            if (part && mesh->OwnMaterial(static_cast<int>(i))) part->look = mesh->materials[i];
        }
}

void LivingFace::OnActivated()
{
    m_picture = ForPicture(PictureStage::FACES, [this] { OpenJaw(); }, [this] { m_pose.PutBack(); });
}

void LivingFace::OnDeactivated()
{
    m_pose.PutBack();
    m_picture = {};
}

eFace LivingFace::Now() const
{
    if (m_worn) return *m_worn;
    const AnimatorControl* control = Get<AnimatorControl>();
    const auto playing = control ? control->currentAnimationData : nullptr;
    if (!playing || !playing->clip) return eFace::Calm;
    return EnumFrom<eFace>(playing->clip->FaceAt(control->GetCurrentClipPosition())).value_or(eFace::Calm);
}

bool LivingFace::Blink()
{
    constexpr float shut = 0.12f, least = 1.6f, more = 3.4f;
    if (m_seconds > m_nextBlink + shut) m_nextBlink = m_seconds + least + more * Scattered(m_seconds);
    return m_seconds >= m_nextBlink;
}

LivingFace::Eyes LivingFace::Aimed(Eyes eyes)
{
    constexpr float aside = 0.22f; // sine of the angle to the watched head from which on the eyes turn
    constexpr float glance = 0.7f, least = 2.5f, more = 4.0f;
    if (eyes >= Eyes::Squeezed) return eyes;
    float side = 0.0f;
    if (m_watched && m_head) {
        const Vec3 way = m_head->ToLocal(m_watched->Position());
        side = way.x / std::max(glm::length(way), 0.01f);
    } else {
        if (m_seconds > m_nextGlance + glance) m_nextGlance = m_seconds + least + more * Scattered(m_seconds + 0.5f);
        if (m_seconds >= m_nextGlance) side = Scattered(m_nextGlance) - 0.5f < 0.0f ? -1.0f : 1.0f;
    }
    const int cell = std::abs(side) < aside ? 0 : side < 0.0f ? 1 : 2;
    return static_cast<Eyes>(static_cast<int>(eyes) + cell);
}

void LivingFace::ShowTo(const SceneObject* camera, float seconds)
{
    if (!m_head || !m_neck) return;
    // degrees from the face to the camera at which the head begins to turn; degrees that it turns at most; degrees from
    // which on the camera is behind the figure, and the head doesn't turn
    constexpr float unturned = 40.0f, most = 26.0f, behind = 125.0f;
    constexpr float share = 0.55f, ofNeck = 0.4f, pace = 5.0f;
    float wanted = 0.0f;
    if (camera) {
        const Vec3 ahead = m_head->Forward(), way = camera->Position() - m_head->Position();
        const float angle = Degrees(std::atan2(way.x, way.z) - std::atan2(ahead.x, ahead.z));
        const float turn = std::remainder(angle, 360.0f), size = std::abs(turn);
        if (size < behind) wanted = std::copysign(std::clamp((size - unturned) * share, 0.0f, most), turn);
    }
    m_turn += (wanted - m_turn) * std::min(seconds * pace, 1.0f);
    const auto turn = [&](SceneObject& joint, float part) {
        joint.SetRotation(glm::angleAxis(Radians(m_turn * part), Vec3(0.0f, 1.0f, 0.0f)) * joint.Rotation());
    };
    turn(*m_neck, ofNeck);
    turn(*m_head, 1.0f - ofNeck);
}

void LivingFace::OnLateFrame()
{
    const float seconds = Time::Delta();
    m_seconds += seconds;
    const eFace face = Now();
    Look look = LookOf(face);
    if (face == eFace::Calm && m_isTired) look.mouth = Mouth::Panting;
    look.eyes = look.eyes != Eyes::Squeezed && Blink() ? Eyes::Shut : Aimed(look.eyes);
    m_eyes.Show(static_cast<int>(look.eyes), seconds);
    m_mouth.Show(static_cast<int>(look.mouth), seconds);

    // degrees by which each mouth opens the jaw
    constexpr std::array openings{0.0f, 5.0f, 2.0f, 11.0f, 8.0f, 10.0f, 0.0f, 0.0f};
    const float wanted = openings[static_cast<size_t>(look.mouth)];
    m_open += (wanted - m_open) * std::min(seconds * 2.0f / secondsToChange, 1.0f);
}

void LivingFace::OpenJaw()
{
    if (!m_jaw || m_open < 0.01f) return;
    m_pose.Remember(*m_jaw);
    m_jaw->SetLocalRotation(glm::angleAxis(Radians(m_open), Vec3(1.0f, 0.0f, 0.0f)));
    m_pose.Settle();
}
