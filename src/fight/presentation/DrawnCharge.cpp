#include "fight/presentation/DrawnCharge.h"

#include "engine/data/Resources.h"
#include "engine/scene/SceneObject.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/Footing.h"
#include "fight/presentation/Holds.h"

#include <algorithm>
#include <cmath>

namespace {

/// The moment at which the body is wound up in the clip of a charged blow.
struct Wound
{
    const char* path;
    float seconds;
};
const Wound& WoundFor(eChargeType blow)
{
    static constexpr Wound grab{"animations/ChargeGrab", 0.18f}, punch{"animations/ChargePunch", 0.14f},
        kick{"animations/ChargeKick", 0.18f};
    return blow == eChargeType::CHARGE_GRAB ? grab : blow == eChargeType::CHARGE_PUNCH ? punch : kick;
}

/// How a class of wrestlers coils.
struct CoilManner
{
    float sink;  // metres by which the hips sink
    float turn;  // radians by which the striking shoulder goes back
    float raise; // metres by which the striking hand rises
};
CoilManner CoilOf(eCharacterColors kind)
{
    using enum eCharacterColors;
    switch (kind) {
    case POWERHOUSE:
        return {.sink = 0.24f, .turn = 0.55f, .raise = 0.1f};
    case BRAWLER:
        return {.sink = 0.24f, .turn = 0.65f, .raise = -0.06f};
    case HIGHFLYER:
        return {.sink = 0.3f, .turn = 0.45f, .raise = 0.06f};
    case TECHNICAL:
        return {.sink = 0.27f, .turn = 0.45f, .raise = -0.06f};
    case SHOWMAN:
        return {.sink = 0.12f, .turn = 0.6f, .raise = 0.26f};
    default:
        return {.sink = 0.2f, .turn = 0.7f, .raise = 0.16f};
    }
}

}

void DrawnCharge::Draw(const ControlsScript& fighter, const PlayedClip& own, eCharacterColors kind, float seconds)
{
    const AnimatorControl& control = *fighter.myMoveSetScript->animatorControl;
    if (m_layer.BelongTo(own.figure, control.animator->FigureSkeleton())) m_body = BodyJoints(own.figure);
    const Ptr<MoveInfo>& move = fighter.currentMove;
    const bool isCharging = m_body && move && move->m_chargeType != eChargeType::NONE;
    if (isCharging && own.clip.IsLooping()) {
        constexpr float secondsToWind = 0.4f, secondsToGrow = 0.7f;
        const Wound& wound = WoundFor(move->m_chargeType);
        if (m_held == 0.0f) m_clip = Resources::Load<Clip>(wound.path);
        m_held += seconds;
        if (m_clip)
            m_layer.BlendTowards(*m_clip, wound.seconds / m_clip->Length(), own.isMirrored,
                                 glm::smoothstep(0.0f, secondsToWind, m_held));
        m_growth = held * std::min(m_held / secondsToGrow, 1.0f);
        Coil(kind, m_growth, own.isMirrored);
        m_layer.StorePose();
    } else if (isCharging && m_held > 0.0f && !move->hits.empty()) {
        LetGo(static_cast<float>(move->hits.front()->activeFramesBegin) / static_cast<float>(move->fps) -
                  own.place * own.clip.Length(),
              kind, own.isMirrored);
    } else {
        m_held = m_growth = 0.0f;
    }
}

/// Draws the body back once more before it springs out of the coil.
void DrawnCharge::LetGo(float untilBlow, eCharacterColors kind, bool isMirrored)
{
    // seconds before the blow, and the one after it until which it may still land
    constexpr float drawing = 0.34f, drawn = 0.22f, sprung = 0.1f, over = -0.15f;
    if (untilBlow <= over) {
        m_held = m_growth = 0.0f;
        return;
    }
    const float back = 1.0f - glm::smoothstep(drawn, drawing, untilBlow),
                coiled = glm::smoothstep(sprung, drawn, untilBlow);
    m_growth = std::max(m_growth, std::lerp(held, 1.0f, back));
    m_layer.TurnToKept(coiled);
    constexpr float farther = 0.35f;
    Coil(kind, farther * back * coiled, isMirrored);
}

void DrawnCharge::Coil(eCharacterColors kind, float share, bool isMirrored) const
{
    // metres by which the hips go back; the part of the shoulders' turn that the neck turns back
    constexpr float backing = 0.22f, ofNeck = 0.7f;
    // how the hands and the chest tremble: metres, radians, and radians a second
    constexpr float shaking = 0.03f, shivering = 0.025f, tremor = 75.0f;
    // how the weight goes from foot to foot and the striking hand circles meanwhile: metres, and radians a second
    constexpr float rocking = 0.09f, circling = 0.07f, rhythm = 14.0f;
    constexpr Vec3 up{0.0f, 1.0f, 0.0f};
    const CoilManner manner = CoilOf(kind);
    const Vec3 ahead = m_body.figure->Forward();
    const float turn = (isMirrored ? -manner.turn : manner.turn) * share;
    const float tremble = std::sin(m_held * tremor) * share * share;
    const float back = backing - rocking * std::sin(m_held * rhythm);
    LeanBy(*m_body.figure, -(up * manner.sink + ahead * back) * share);
    TurnAbout(*m_body.chest, up, turn + shivering * tremble);
    TurnAbout(*m_body.neck, up, -ofNeck * turn);
    for (size_t i = 0; i < m_body.arms.size(); ++i) {
        const bool strikes = isMirrored == (i == 0);
        const Vec3 circle = (up * std::cos(m_held * rhythm) - ahead * std::sin(m_held * rhythm)) * circling;
        const Vec3 way = up * (shaking * tremble) + (strikes ? up * manner.raise + circle : Vec3(0.0f)) * share;
        m_body.arms[i].Reach(m_body.arms[i].end->Position() + way);
    }
}
