#include "fight/presentation/DrawnClasp.h"

#include "engine/scene/SceneObject.h"
#include "fight/presentation/Holds.h"
#include "fight/presentation/SkinSpots.h"

#include <algorithm>
#include <string>

namespace {

struct Embrace
{
    Vec3 out{0.0f}; // out of the opponent's skin where both hands lie
    float firmness = 0.0f;
};

/// How both hands hold the same place on the far side of the opponent's trunk.
Embrace EmbraceOf(const PlayedClip& own, const PlayedClip& opponent)
{
    Embrace embrace;
    if (!own.clip.touches) return embrace;
    const auto& grips = own.clip.touches->grips;
    for (const ClipTouches::Grip& left : grips)
        for (const ClipTouches::Grip& right : grips) {
            if (left.hand != "HandL" || right.hand != "HandR" || left.partnerSpot != right.partnerSpot) continue;
            const std::string spot = opponent.OwnSide(left.partnerSpot), part = spot.substr(0, spot.find('.'));
            const SceneObject *joint = opponent.figure.FindDeep(part), *chest = own.figure.FindDeep("Chest");
            const float firmness = std::min(FirmnessOf(left, own), FirmnessOf(right, own));
            if ((part != "Spine" && part != "Hips") || !joint || !chest || firmness <= embrace.firmness) continue;
            const Vec3 place = SkinSpots::PlaceOn(opponent.figure, spot);
            const Vec3 way = place - joint->Position(), up = joint->Up();
            const Vec3 out = glm::normalize(way - up * glm::dot(way, up));
            if (glm::dot(out, place - chest->Position()) > 0.0f) embrace = {out, firmness};
        }
    return embrace;
}

}

void DrawnClasp::BelongTo(SceneObject& figure)
{
    if (m_figure == &figure) return;
    *this = {};
    m_figure = &figure;
    for (const std::string side : {"L", "R"})
        m_hands[side == "R"] = {.arm = Limb(figure, "Hand" + side),
                                .fingers = figure.FindDeep("Fingers" + side),
                                .tips = figure.FindDeep("FingerTips" + side),
                                .thumb = figure.FindDeep("Thumb" + side)};
}

Vec3 DrawnClasp::Hand::Palm() const { return arm.end->ToWorld(HandAxes(*arm.end).MiddleOfPalm(*fingers)); }

void DrawnClasp::Bend(const PlayedClip& own, const PlayedClip& opponent, float seconds)
{
    const auto isWhole = [](const Hand& hand) { return hand.arm && hand.fingers && hand.tips && hand.thumb; };
    if (!std::ranges::all_of(m_hands, isWhole)) return;
    // metres between the palms: up to `near`, the hands join; from `far` on, the arms are too short for it
    constexpr float near = 0.16f, far = 0.3f, lag = 0.05f, least = 0.01f;
    const Embrace embrace = EmbraceOf(own, opponent);
    const float apart = glm::distance(m_hands[0].Palm(), m_hands[1].Palm());
    const float closed = embrace.firmness * (1.0f - glm::smoothstep(near, far, apart));
    m_closed = SmoothDamp(m_closed, closed, m_closing, lag, seconds);
    if (m_closed > least && embrace.firmness > 0.0f) Join(embrace.out);
}

/// Lays the left hand across the back, and the right one over it. `out` points out of the opponent's back.
void DrawnClasp::Join(Vec3 out) const
{
    // metres: from the middle of both palms to each of them, and the thickness of a hand; radians by which the fingers
    // of the upper hand bend around the lower one
    constexpr float aside = 0.035f, thickness = 0.045f, bent = 0.25f;
    const Vec3 middle = (m_hands[0].Palm() + m_hands[1].Palm()) * 0.5f;
    const Vec3 across = m_hands[1].arm.lower->Position() - m_hands[0].arm.lower->Position();
    const Vec3 way = glm::normalize(across - out * glm::dot(across, out)); // from the left elbow to the right one
    for (size_t i = 0; i < m_hands.size(); ++i) {
        const Hand& hand = m_hands[i];
        const Vec3 along = i == 0 ? way : -way, place = middle - along * aside + out * (i == 0 ? 0.0f : thickness);
        const Quat rotation = glm::slerp(hand.arm.end->Rotation(), Facing(*hand.arm.end, along, -out), m_closed);
        const Vec3 palm = glm::mix(hand.Palm(), place, m_closed);
        hand.arm.end->SetRotation(rotation);
        hand.arm.Reach(palm - rotation * HandAxes(*hand.arm.end).MiddleOfPalm(*hand.fingers));
        hand.thumb->SetLocalRotation(glm::slerp(hand.thumb->LocalRotation(), Quat(1.0f, 0.0f, 0.0f, 0.0f), m_closed));
        if (i == 0) continue;
        const HandAxes axes(*hand.arm.end);
        const Quat closed = glm::angleAxis(bent, glm::cross(axes.along, axes.palm));
        for (const Ref<SceneObject>& joint : {hand.fingers, hand.tips})
            joint->SetLocalRotation(glm::slerp(joint->LocalRotation(), closed, m_closed));
    }
}
