#include "fight/presentation/DrawnFeet.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>

static constexpr float secondsOfStep = 0.15f;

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

/// Notes where the clip has the foot now. A standing foot doesn't move with the clip.
void DrawnFeet::Foot::Follow(bool stands, float seconds)
{
    constexpr float farthest = 0.5f; // metres in a frame; beyond that, the figure was put elsewhere
    constexpr float newest = 0.4f;
    const Vec3 now = toe->Position(), way = Vec3(now.x - place.x, 0.0f, now.z - place.z);
    place = now;
    if (glm::length(way) > farthest) {
        offset = speed = Vec3(0.0f);
        stepSeconds = 0.0f;
        return;
    }
    speed = glm::mix(speed, way / std::max(seconds, 0.001f), newest);
    constexpr float secondsToStand = 0.08f; // a foot that comes down doesn't stop at once
    firmness = stands ? std::min(firmness + seconds / secondsToStand, 1.0f) : 0.0f;
    if (!IsStepping()) offset -= way * firmness;
}

void DrawnFeet::Foot::Step(float seconds)
{
    constexpr float secondsAhead = 0.07f, farthestAhead = 0.16f;
    stepSeconds += seconds;
    const float share = std::min(stepSeconds / secondsOfStep, 1.0f);
    const Vec3 ahead = Towards(Vec3(0.0f), speed * secondsAhead, farthestAhead);
    offset = glm::mix(stepFrom, ahead, glm::smoothstep(0.0f, 1.0f, share));
    if (share == 1.0f) stepSeconds = 0.0f;
}

/// Goes back to where the clip has the foot.
void DrawnFeet::Foot::Leave(float seconds)
{
    constexpr float fastest = 2.5f; // metres a second
    stepSeconds = 0.0f;
    offset = Towards(offset, Vec3(0.0f), fastest * seconds);
}

float DrawnFeet::Foot::Height() const
{
    constexpr float lowest = 0.02f, share = 0.2f; // height of a step: metres, and an additional share of its length
    const float part = stepSeconds / secondsOfStep;
    return IsStepping() ? 4.0f * part * (1.0f - part) * (lowest + share * glm::length(stepFrom)) : 0.0f;
}

void DrawnFeet::Draw(SceneObject& figure, bool isStanding, float seconds)
{
    BelongTo(figure);
    constexpr float lifted = 0.055f;                  // metres; a foot whose toes are higher doesn't stand
    constexpr float comfortable = 0.14f, most = 0.3f; // metres between a foot and its place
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
            foot.stepFrom = foot.offset;
            foot.Step(seconds);
        } else if (foot.IsStepping()) {
            foot.Step(seconds);
        }
        if (foot.offset == Vec3(0.0f) && !foot.IsStepping()) continue;
        foot.leg.Reach(foot.leg.end->Position() + foot.offset + Vec3(0.0f, foot.Height(), 0.0f));
    }
}
