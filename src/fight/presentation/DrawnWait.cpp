#include "fight/presentation/DrawnWait.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/presentation/Scattered.h"
#include "fight/presentation/SkinSpots.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr Vec3 up{0.0f, 1.0f, 0.0f};

DrawnWait::Manner MannerOf(eCharacterColors kind)
{
    using enum eCharacterColors;
    switch (kind) {
    case POWERHOUSE:
        return {.pace = 0.85f, .sway = 0.075f, .step = 0.22f, .feinting = 0.25f, .diving = 0.2f};
    case BRAWLER:
        return {.pace = 1.05f, .sway = 0.06f, .step = 0.17f, .feinting = 0.45f, .diving = 0.0f};
    case HIGHFLYER:
        return {.pace = 1.35f, .sway = 0.03f, .step = 0.24f, .feinting = 0.3f, .diving = 0.1f};
    case TECHNICAL:
        return {.pace = 1.0f, .sway = 0.05f, .step = 0.2f, .feinting = 0.5f, .diving = 0.6f};
    case SHOWMAN:
        return {.pace = 0.9f, .sway = 0.05f, .step = 0.2f, .feinting = 0.2f, .diving = 0.0f};
    default:
        return {.pace = 1.15f, .sway = 0.08f, .step = 0.22f, .feinting = 0.35f, .diving = 0.4f};
    }
}

}

DrawnWait::Manner DrawnWait::MannerOf(const ControlsScript& fighter)
{
    const auto& details = fighter.m_CharacterDetailsRef;
    Manner manner = ::MannerOf(details ? details->m_characterColors : eCharacterColors::MAX);
    constexpr float usual = 1.7f; // metres that most wrestlers walk in a second
    manner.pace *= fighter.myInfo->physics.moveForwardSpeed / usual;
    return manner;
}

// The course of a gesture, in seconds since its beginning: when the body has got there, when it starts to return, and
// when it is back.
static constexpr float secondsThere = 0.15f, secondsHeld = 0.2f, secondsBack = 0.5f;
static constexpr float secondsToRest = 1.2f; // for which a fighter holds the ribs, or loosens the neck

void DrawnWait::Draw(const std::array<Fighter, 2>& fighters, float seconds)
{
    // Distances between the fighters in metres. They don't step closer than `nearest`. A feint makes the opponent
    // shrink back within `reach`. A fighter also shrinks back from a real strike that begins farther away than
    // `missing`, since it will probably miss.
    constexpr float nearest = 1.2f, reach = 2.2f, missing = 1.7f;
    constexpr float secondsToReact = 0.1f, wary = 0.45f; // wary: how far a feint alarms the opponent
    const Vec3 way = fighters[1].figure.Position() - fighters[0].figure.Position();
    const bool areStepping =
        std::ranges::all_of(fighters, [](const Fighter& it) { return it.isWaiting && it.manner.step > 0.0f; });
    constexpr float farthest = 0.4f; // metres that each of the two goes round at most
    const float apart = glm::length(way), widest = 2.0f * farthest / std::max(apart, nearest);
    const float angle = std::clamp(Circle(areStepping, seconds), -widest, widest);
    const Vec3 circled = glm::angleAxis(angle, up) * (way * 0.5f) - way * 0.5f;
    for (size_t i = 0; i < fighters.size(); ++i) {
        m_waiters[i].BelongTo(fighters[i].figure);
        const bool hasFeinted = m_waiters[i].Decide(fighters[i], std::max(apart - nearest, 0.0f) / 2.0f, seconds);
        if (hasFeinted && apart < reach) m_waiters[1 - i].Answer(secondsToReact, wary);
        if (m_waiters[i].IsFirstThreatened(fighters[i]) && apart > missing)
            m_waiters[i].Answer(std::max(fighters[i].untilBlow - secondsThere, secondsToReact), 1.0f);
    }
    for (size_t i = 0; i < fighters.size(); ++i)
        m_waiters[i].Move(fighters[i], i == 0 ? -circled : circled, angle, seconds);
    for (size_t i = 0; i < fighters.size(); ++i)
        if (!fighters[i].looksAhead) m_waiters[i].WatchHeadOf(m_waiters[1 - i], seconds);
}

float DrawnWait::Circle(bool areWaiting, float seconds)
{
    // radians by which the fighters circle at least and at most; seconds in which they follow a new goal, and return
    constexpr float nearest = 0.32f, farthest = 0.55f, lag = 0.6f, lagBack = 0.25f;
    // seconds until the next goal: at least `least`, and up to `more` in addition
    constexpr float least = 0.9f, more = 1.2f;
    m_left -= seconds;
    if (m_left < 0.0f || areWaiting != std::exchange(m_areWaiting, areWaiting)) {
        m_left = least + more * Scattered(static_cast<float>(++m_rounds));
        const float way = std::lerp(nearest, farthest, Scattered(static_cast<float>(m_rounds) + 0.5f));
        m_goal = m_goal > 0.0f ? -way : way;
    }
    return m_angle = SmoothDamp(m_angle, areWaiting ? m_goal : 0.0f, m_circling, areWaiting ? lag : lagBack, seconds);
}

bool DrawnWait::Gesture::Begin(float delay)
{
    if (since < secondsBack) return false;
    since = -delay;
    return true;
}

float DrawnWait::Gesture::Size() const
{
    return glm::smoothstep(0.0f, secondsThere, since) * (1.0f - glm::smoothstep(secondsHeld, secondsBack, since));
}

void DrawnWait::Waiter::BelongTo(SceneObject& figure)
{
    if (m_body.figure == &figure) return;
    *this = {};
    m_body = BodyJoints(figure);
    // each fighter begins at another step, so that no two of them decide alike
    m_steps = static_cast<int>(figure.Serial() % 100);
}

bool DrawnWait::Waiter::Decide(const Fighter& own, float room, float seconds)
{
    // a struck fighter must not come towards the blow while the picture returns to the fight's pose
    constexpr float secondsToBegin = 0.25f, secondsToEnd = 0.12f, secondsToReturn = 0.3f, secondsToReel = 0.8f;
    if (own.seesCharge)
        m_goal.z = -own.manner.step; // steps back, but not farther than a charged blow reaches
    else
        m_share = own.isWaiting ? Towards(m_share, own.liveliness, seconds / secondsToBegin)
                                : Towards(m_share, 0.0f,
                                          seconds / (own.isReeling ? secondsToReel
                                                     : own.hasTime ? secondsToReturn
                                                                   : secondsToEnd));
    const bool isAlert = own.isWaiting || own.isThreatened || own.seesCharge || own.isReeling;
    m_alert = Towards(m_alert, isAlert ? 1.0f : 0.0f, seconds / secondsToEnd);
    m_feint.since += seconds;
    m_answer.since += seconds;
    m_resting += seconds;
    m_waited = own.isWaiting ? m_waited + seconds : 0.0f;
    // The longer nothing happens, the more restless the fighter becomes.
    constexpr float secondsOfPatience = 4.0f;
    const float unrest = 1.0f + 0.5f * std::min(m_waited / secondsOfPatience, 1.0f);
    m_left -= seconds * own.manner.pace * unrest;
    if (m_left > 0.0f || !own.isWaiting || !m_body) return false;
    // seconds until the next decision: at least `shortest`, and up to `more` in addition
    constexpr float shortest = 0.35f, more = 0.6f;
    const auto chance = [this](float of) { return Scattered(static_cast<float>(m_steps) + 0.1f * of); };
    ++m_steps;
    m_left = shortest + more * chance(1.0f);
    // in and out by turns, since a fighter who went to nearly the same place again would seem to stand still
    constexpr float least = 0.5f; // part of the farthest step
    const bool comesCloser = m_steps % 2 == 0;
    const float way = std::lerp(least, 1.0f, chance(2.0f)) * own.manner.step;
    m_goal = {comesCloser ? own.manner.sway : -own.manner.sway, 0.0f, comesCloser ? std::min(way, room) : -way};
    constexpr float longEnough = 0.5f, resting = 0.4f; // seconds of waiting before the first rest; how likely it is
    if (m_waited > longEnough && m_resting > secondsToRest && own.manner.step > 0.0f && chance(5.0f) < resting) {
        m_resting = 0.0f;
        return false;
    }
    if (m_resting < secondsToRest) return false;
    if (chance(3.0f) > own.manner.feinting * unrest || !m_feint.Begin(0.0f)) return false;
    m_isDiving = chance(4.0f) < own.manner.diving;
    const Vec3 apart = m_body.arms[0].end->Position() - m_body.arms[1].end->Position();
    m_feinting = glm::dot(apart, own.figure.Forward()) > 0.0f ? 0 : 1;
    return true;
}

bool DrawnWait::Waiter::IsFirstThreatened(const Fighter& own)
{
    return !std::exchange(m_isThreatened, own.isThreatened) && own.isThreatened;
}

void DrawnWait::Waiter::Answer(float delay, float alarm)
{
    if (m_answer.Begin(delay)) m_alarm = alarm;
}

void DrawnWait::Waiter::Move(const Fighter& own, Vec3 circled, float angle, float seconds)
{
    // lag: seconds in which the body follows a step; beats: how often the hands circle in a second
    constexpr float lag = 0.22f, beats = 1.3f;
    m_beat += seconds * beats * own.manner.pace * 2.0f * Pi;
    m_place = SmoothDamp(m_place, m_goal, m_speed, lag / own.manner.pace, seconds);
    if (std::max(m_alert, m_share) <= 0.0f || !m_body) return;
    const std::array feet{m_body.legs[0].end->Position(), m_body.legs[1].end->Position()};
    const Vec3 ahead = own.figure.Forward();
    Vec3 across = feet[0] - feet[1];
    across = glm::normalize(Vec3(across.x, 0.001f, across.z));
    // The hips tilt over the foot with the weight, and the chest stays upright.
    constexpr float tilting = 0.9f; // radians by which the hips tilt for each metre that the body sways to the side
    const float tilt = tilting * m_place.x * m_share;
    TurnAbout(*m_body.hips, up, angle * m_share);
    TurnAbout(*m_body.hips, glm::cross(up, across), tilt);
    TurnAbout(*m_body.chest, glm::cross(up, across), -1.5f * tilt);
    Bounce(ahead);
    Feint(ahead);
    ShrinkBack(ahead);
    Rest(own, ahead);
    for (size_t i = 0; i < m_body.legs.size(); ++i) m_body.legs[i].Reach(feet[i]);
    m_body.hips->SetPosition(m_body.hips->Position() + (circled + across * m_place.x + ahead * m_place.z) * m_share);
}

/// Lets the body bob, the chest turn and the hands circle, since a waiting fighter never stands still. `ahead` is the
/// direction in which the fighter looks.
void DrawnWait::Waiter::Bounce(Vec3 ahead)
{
    // bounce and circle: metres by which the hips rise and the hands circle; twist: radians by which the chest turns
    constexpr float bounce = 0.03f, circle = 0.08f, twist = 0.18f;
    TurnAbout(*m_body.chest, up, twist * std::cos(m_beat) * m_share);
    m_body.hips->SetPosition(m_body.hips->Position() + up * (bounce * std::sin(2.0f * m_beat) * m_share));
    for (size_t i = 0; i < m_body.arms.size(); ++i) {
        const float at = m_beat + static_cast<float>(i) * Pi * 0.7f;
        const Vec3 way = ahead * std::cos(at) + up * std::sin(at);
        m_body.arms[i].Reach(m_body.arms[i].end->Position() + way * (circle * m_share));
    }
}

/// Feints with a hand, or by diving at the legs.
void DrawnWait::Waiter::Feint(Vec3 ahead)
{
    // metres by which the body lunges, a hand reaches out, and the hips dive
    constexpr float lunging = 0.1f, reaching = 0.25f, diving = 0.08f;
    constexpr float leaning = 0.3f; // radians by which the chest leans into the feint
    const float feint = m_feint.Size() * m_share;
    if (feint <= 0.0f) return;
    const float low = m_isDiving ? feint : 0.0f;
    m_body.hips->SetPosition(m_body.hips->Position() - up * (diving * low) + ahead * (lunging * feint));
    TurnAbout(*m_body.chest, m_body.figure->Right(), leaning * (low + feint) / 2.0f);
    const Limb& front = m_body.arms[m_feinting];
    front.Reach(front.end->Position() + (ahead + up * (m_isDiving ? -0.4f : 0.2f)) * (reaching * feint));
}

/// Leans away from the opponent's feint or strike, with the hands before the face.
void DrawnWait::Waiter::ShrinkBack(Vec3 ahead)
{
    // metres by which the hips go back and sink, and radians by which the trunk leans back
    constexpr float backing = 0.24f, sinking = 0.06f, leaning = 0.55f;
    // metres from the head to the hands, how near they come to that place, and to each other
    constexpr float before = 0.26f, guarding = 0.8f, closing = 0.5f;
    const float share = m_answer.Size() * m_alert * m_alarm;
    if (share <= 0.0f) return;
    const Vec3 right = m_body.figure->Right();
    m_body.hips->SetPosition(m_body.hips->Position() - ahead * (backing * share) - up * (sinking * share));
    TurnAbout(*m_body.chest, right, -leaning * share);
    const Vec3 face = m_body.head->Position() + ahead * before;
    for (const Limb& arm : m_body.arms) {
        const Vec3 hand = arm.end->Position();
        const Vec3 aside = right * (glm::dot(right, hand - face) * closing);
        arm.Reach(glm::mix(hand, face + aside, guarding * share));
    }
}

void DrawnWait::Waiter::Rest(const Fighter& own, Vec3 ahead)
{
    // seconds in which the hand gets there, or the head turns to one side; how tired a fighter is who holds the ribs
    constexpr float there = 0.3f, tired = 0.5f;
    const float share = glm::smoothstep(0.0f, there, m_resting) *
                        (1.0f - glm::smoothstep(secondsToRest - there, secondsToRest, m_resting)) * m_share;
    if (share <= 0.0f) return;
    if (own.tiredness < tired) {
        constexpr float tilting = 0.4f; // radians by which the head tilts to both shoulders
        TurnAbout(*m_body.head, ahead, tilting * std::sin(m_resting / secondsToRest * 2.0f * Pi) * share);
        return;
    }
    // metres from the wrist to the palm's middle, and from there to the skin; radians by which the trunk bends over the
    // ribs that hurt
    constexpr float length = 0.075f, thickness = 0.03f, bending = 0.16f;
    const Vec3 apart = m_body.arms[0].end->Position() - m_body.arms[1].end->Position();
    const size_t rear = glm::dot(apart, ahead) > 0.0f ? 1 : 0;
    TurnAbout(*m_body.chest, m_body.figure->Right(), bending * share);
    const Limb& arm = m_body.arms[rear];
    const Vec3 ribs = SkinSpots::PlaceOn(*m_body.figure, rear == 0 ? "Spine.left" : "Spine.right");
    const Vec3 aside = glm::normalize((ribs - m_body.hips->Position()) * Vec3(1.0f, 0.0f, 1.0f));
    // The palm turns to the body, as far as the wrist lets it.
    const HandAxes axes(*arm.end);
    const Vec3 from = arm.end->Rotation() * axes.palm;
    const Vec3 axis = glm::normalize(glm::cross(from, -aside) + Vec3(0.0f, 0.001f, 0.0f));
    const float angle = std::acos(std::clamp(-glm::dot(from, aside), -1.0f, 1.0f));
    constexpr float farthest = 1.2f;
    const Quat turned = glm::angleAxis(std::min(angle, farthest) * share, axis) * arm.end->Rotation();
    const Vec3 wrist = ribs + aside * thickness - turned * axes.along * length;
    arm.Reach(glm::mix(arm.end->Position(), wrist, share));
    arm.end->SetRotation(turned);
}

void DrawnWait::Waiter::WatchHeadOf(const Waiter& opponent, float seconds)
{
    if (!m_body || !opponent.m_body) return;
    // most: radians that the head turns at most; lag: seconds in which it follows the opponent's head; ofNeck: the
    // neck's share of the turn
    constexpr float most = 0.5f, lag = 0.15f, ofNeck = 0.4f;
    const Vec3 to = glm::normalize(opponent.m_body.head->Position() - m_body.head->Position());
    const Vec3 axis = glm::cross(m_body.head->Forward(), to);
    m_turn = SmoothDamp(m_turn, Towards(Vec3(0.0f), axis, most), m_turning, lag, seconds);
    const float angle = glm::length(m_turn) * m_share;
    if (angle < 0.001f) return;
    const Vec3 about = glm::normalize(m_turn);
    TurnAbout(*m_body.neck, about, angle * ofNeck);
    TurnAbout(*m_body.head, about, angle * (1.0f - ofNeck));
}
