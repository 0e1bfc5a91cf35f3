#include "fight/presentation/DrawnFeet.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>

void DrawnFeet::BelongTo(SceneObject& figure)
{
    if (m_figure == &figure) return;
    *this = {};
    m_figure = &figure;
    for (size_t i = 0; i < m_feet.size(); ++i) {
        const std::string side = i == 0 ? "L" : "R";
        Foot& foot = m_feet[i];
        foot.leg = Limb(figure, "Foot" + side);
        foot.toe = figure.FindDeep("Toe" + side);
        if (foot.toe) foot.place = foot.toe->Position();
    }
}

void DrawnFeet::GoOnFrom(const Lunge::Step& step)
{
    for (size_t i = 0; i < m_feet.size(); ++i) {
        const auto gone = step.feet.find(i == 0 ? "L" : "R");
        m_feet[i].place += step.way;
        m_feet[i].offset -= step.way * (gone == step.feet.end() ? 1.0f : 1.0f - gone->second);
    }
}

/// Notes where the clip has the foot now. A foot that stands on the mat is drawn in its old place, even if the clip
/// moves it.
void DrawnFeet::Foot::Follow(bool stands, float seconds)
{
    // metres in one frame; a foot that moves farther belongs to a figure that was put elsewhere
    constexpr float farthest = 0.5f;
    constexpr float newest = 0.4f;
    const Vec3 now = toe->Position(), way = Vec3(now.x - place.x, 0.0f, now.z - place.z);
    place = now;
    if (glm::length(way) > farthest) {
        offset = speed = Vec3(0.0f);
        stepSeconds = 0.0f;
        return;
    }
    speed = glm::mix(speed, way / std::max(seconds, 0.001f), newest);
    constexpr float secondsToStand = 0.04f; // seconds until a foot that has come down stands still
    firmness = stands ? std::min(firmness + seconds / secondsToStand, 1.0f) : 0.0f;
    if (!IsStepping()) offset -= way * firmness;
}

void DrawnFeet::Foot::BeginStep(float seconds)
{
    // seconds of a quick step, and of a calm one; metres a second of a body that needs quick steps
    constexpr float quick = 0.15f, calm = 0.26f, fast = 1.0f;
    stepFrom = offset;
    secondsOfStep = std::lerp(calm, quick, std::min(glm::length(speed) / fast, 1.0f));
    Step(seconds);
}

void DrawnFeet::Foot::Step(float seconds)
{
    constexpr float secondsAhead = 0.07f, farthestAhead = 0.3f;
    stepSeconds += seconds;
    const float share = std::min(stepSeconds / secondsOfStep, 1.0f);
    const Vec3 ahead = Towards(Vec3(0.0f), speed * secondsAhead, farthestAhead);
    // the foot leaves the mat before it moves, and comes down where it stands
    constexpr float up = 0.12f, down = 0.9f;
    offset = glm::mix(stepFrom, ahead, glm::smoothstep(up, down, share));
    if (share == 1.0f) stepSeconds = 0.0f;
}

/// Moves the drawn foot back to where the clip has it.
void DrawnFeet::Foot::Leave(float seconds)
{
    constexpr float fastest = 2.5f; // metres a second that the foot moves at most
    stepSeconds = 0.0f;
    offset = Towards(offset, Vec3(0.0f), fastest * seconds);
}

float DrawnFeet::Foot::Height() const
{
    // how high a step lifts the foot: in metres, and an additional part of the step's length
    constexpr float lowest = 0.03f, share = 0.3f;
    const float fromTop = std::abs(2.0f * stepSeconds / secondsOfStep - 1.0f); // 0 in the middle of the step
    const float part = 1.0f - fromTop * fromTop * fromTop;
    return IsStepping() ? part * (lowest + share * glm::length(stepFrom)) : 0.0f;
}

void DrawnFeet::Draw(SceneObject& figure, bool isStanding, float seconds)
{
    BelongTo(figure);
    constexpr float lifted = 0.055f; // height of the toes in metres above which a foot doesn't stand
    // How many metres a standing foot may be away from its place in the clip before it takes a step. The foot that is
    // farther away steps first, at `comfortable`; the other one only at `most`, so that both rarely step at once.
    constexpr float comfortable = 0.14f, most = 0.3f;
    for (size_t i = 0; i < m_feet.size(); ++i) {
        Foot& foot = m_feet[i];
        if (!foot.leg || !foot.toe) continue;
        const bool stands = isStanding && foot.toe->Position().y - figure.Position().y < lifted;
        foot.Follow(stands, seconds);
        const float away = glm::length(foot.offset);
        const bool isFirst = away >= glm::length(m_feet[1 - i].offset) && !m_feet[1 - i].IsStepping();
        if (!stands) {
            foot.Leave(seconds);
        } else if (!foot.IsStepping() && foot.firmness == 1.0f && away > (isFirst ? comfortable : most)) {
            foot.BeginStep(seconds);
        } else if (foot.IsStepping()) {
            foot.Step(seconds);
        }
        if (foot.offset == Vec3(0.0f) && !foot.IsStepping()) continue;
        foot.leg.Reach(foot.leg.end->Position() + foot.offset + Vec3(0.0f, foot.Height(), 0.0f));
    }
}
