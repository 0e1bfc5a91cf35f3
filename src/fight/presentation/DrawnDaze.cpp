#include "fight/presentation/DrawnDaze.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr Vec3 upwards{0.0f, 1.0f, 0.0f};

/// Rises from 0 to 1 between the first two moments, and falls back to 0 until the third one.
float Surge(float now, float begin, float top, float end)
{
    return glm::smoothstep(begin, top, now) * (1.0f - glm::smoothstep(top, end, now));
}

/// Whether the figure stands on at least one foot.
bool IsUpright(const PlayedClip& played)
{
    constexpr float lifted = 0.12f; // height of the lower foot's toes above the mat in metres
    const auto height = [&](std::string_view joint) {
        const SceneObject* found = played.figure.FindDeep(joint);
        return found ? found->Position().y - played.figure.Position().y : 0.0f;
    };
    return played.HasHipsUp() && std::min(height("ToeL"), height("ToeR")) < lifted;
}

/// Whether a blow hurts the clip's figure between these moments, which are in seconds.
bool IsStruck(const PlayedClip& victim, float from, float to)
{
    return std::ranges::any_of(victim.clip.faces, [&](const ClipFace& face) {
        return face.name == "Pain" && face.time > from && face.time < to;
    });
}

/// Whether somebody holds or strikes the clip's victim between these moments, which are in seconds.
bool IsTouched(const PlayedClip& victim, const PlayedClip& attacker, float from, float to)
{
    const auto holds = [&](const ClipTouches::Grip& grip) {
        return !grip.partnerSpot.empty() && grip.begin < to && grip.end > from;
    };
    const auto carries = [&](const ClipTouches::Contact& contact) { return contact.time < to; };
    const ClipTouches& touches = *victim.clip.touches;
    return std::ranges::any_of(touches.grips, holds) || std::ranges::any_of(touches.contacts, carries) ||
           IsStruck(victim, from, to) ||
           (attacker.clip.touches && std::ranges::any_of(attacker.clip.touches->grips, holds));
}

}

bool DrawnDaze::IsDazed(const PlayedClip& own, const PlayedClip& opponent, bool isReversed)
{
    if (!own.clip.touches) return own.IsDazed() && IsUpright(own);
    // seconds for which the clip itself shows the effect of a blow, and in which the body gets back to its place
    constexpr float after = 0.3f, before = 0.15f;
    const float now = own.place * own.clip.Length();
    // a fighter who has just been pushed away staggers in the clip itself
    const bool isPushed = own.clip.FaceAt(own.place) == "Alarm";
    return !own.clip.touches->isAttacker && !isPushed && !IsTouched(own, opponent, now - after, now + before) &&
           (!isReversed || IsStruck(own, 0.0f, now)) && IsUpright(own);
}

void DrawnDaze::BelongTo(SceneObject& figure)
{
    if (m_body.figure == &figure) return;
    *this = {};
    m_body = BodyJoints(figure);
}

void DrawnDaze::Draw(SceneObject& figure, const DrawnWait::Manner& manner, std::optional<float> weakness, float seconds)
{
    BelongTo(figure);
    constexpr float secondsToCome = 0.2f, secondsToLeave = 0.15f;
    m_share =
        weakness ? Towards(m_share, 1.0f, seconds / secondsToCome) : Towards(m_share, 0.0f, seconds / secondsToLeave);
    if (m_share <= 0.0f || !m_body) {
        m_beat = 0.0f;
        m_place = m_speed = Vec3(0.0f);
        m_hands = {};
        return;
    }
    constexpr float fresh = 0.95f, exhausted = 1.45f; // how dazed fighters are
    if (weakness) m_depth = std::lerp(fresh, exhausted, *weakness);
    constexpr float secondsOfStagger = 0.95f, lag = 0.13f; // lag: seconds in which the body follows
    const float pace = std::sqrt(manner.pace);
    m_beat += seconds * pace / secondsOfStagger;
    const float now = m_beat - std::floor(m_beat), side = std::fmod(std::floor(m_beat), 2.0f) == 0.0f ? 1.0f : -1.0f;
    // backwards, round to the side, and forwards over the toes, without standing still anywhere
    const float angle = now * 2.0f * Pi;
    const Vec3 goal =
        figure.Right() * (side * 0.7f * std::sin(angle)) - figure.Forward() * (0.4f + 0.6f * std::cos(angle));
    m_place = SmoothDamp(m_place, goal * (manner.step * m_depth), m_speed, lag / pace, seconds);
    Sink(Surge(now, 0.1f, 0.4f, 0.9f), side);
    RollHead();
    // The hands take turns. The one on the viewers' side begins, since the trunk hides the other one.
    const size_t first = figure.Right().z < 0.0f ? 1 : 0;
    for (const size_t hand : {first, 1 - first}) {
        const float turn = std::max(m_beat - (hand == first ? 0.0f : 0.5f), 0.0f);
        RaiseHand(hand, Surge(turn - std::floor(turn), 0.12f, 0.45f, 1.0f));
    }
    LetHandsTrail(seconds);
}

/// Lets the knees give way, and moves the body to where it has staggered.
void DrawnDaze::Sink(float give, float side)
{
    // sinking: metres that the hips sink; leaning, tilting: radians by which the chest leans and tilts
    constexpr float sinking = 0.16f, leaning = 0.35f, tilting = 0.22f;
    const std::array feet{m_body.legs[0].end->Position(), m_body.legs[1].end->Position()};
    const float size = m_depth * m_share;
    m_body.hips->SetPosition(m_body.hips->Position() - upwards * (sinking * give * size));
    TurnAbout(*m_body.hips, m_body.figure->Forward(), tilting * side * give * size);
    TurnAbout(*m_body.chest, m_body.figure->Forward(), -1.8f * tilting * side * give * size);
    TurnAbout(*m_body.chest, m_body.figure->Right(), leaning * (give - 0.5f) * size);
    for (size_t i = 0; i < m_body.legs.size(); ++i) m_body.legs[i].Reach(feet[i]);
    m_body.hips->SetPosition(m_body.hips->Position() + m_place * m_share);
}

/// Lets the head roll about the neck, a little later than the body.
void DrawnDaze::RollHead()
{
    constexpr float rolling = 0.4f, late = 0.15f; // radians; staggers
    const float angle = (m_beat - late) * 2.0f * Pi, size = rolling * m_depth * m_share;
    for (SceneObject* joint : {m_body.neck.Get(), m_body.head.Get()}) {
        TurnAbout(*joint, m_body.figure->Forward(), 0.6f * size * std::sin(angle));
        TurnAbout(*joint, m_body.figure->Right(), 0.4f * size * std::cos(angle));
    }
}

/// Raises a hand towards the face, as if there were still something to ward off.
void DrawnDaze::RaiseHand(size_t hand, float share)
{
    constexpr float high = 0.75f; // part of the way to the face
    // the arms of a fighter who is bent double hang
    constexpr float bent = 0.4f, upright = 0.8f; // how steep the chest is, from 0 to 1
    share *= glm::smoothstep(bent, upright, m_body.chest->Up().y);
    const Vec3 face = m_body.head->Position() + m_body.figure->Forward() * 0.3f;
    const Vec3 now = m_body.arms[hand].end->Position();
    m_body.arms[hand].Reach(glm::mix(now, face, high * share * m_share));
}

/// Lets both hands follow the body slowly, since a dazed fighter has no strength to throw the arms about.
void DrawnDaze::LetHandsTrail(float seconds)
{
    constexpr float lag = 0.3f; // seconds
    const Vec3 chest = m_body.chest->Position();
    for (size_t i = 0; i < m_hands.size(); ++i) {
        const Limb& arm = m_body.arms[i];
        const Vec3 now = arm.end->Position() - chest;
        auto& [place, speed] = m_hands[i];
        if (place == Vec3(0.0f)) place = now;
        place = SmoothDamp(place, now, speed, lag, seconds);
        arm.Reach(chest + glm::mix(now, place, m_share));
    }
}
