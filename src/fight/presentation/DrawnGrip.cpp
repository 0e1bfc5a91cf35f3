#include "fight/presentation/DrawnGrip.h"

#include "engine/anim/Reach.h"
#include "engine/data/Resources.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/OwnClips.h"

#include <algorithm>
#include <cmath>

namespace {

// endings of the names of clips for two fighters
constexpr std::string_view endOfAction = "Action", endOfReaction = "Reaction";

/// The name of a move for two; empty if the clip belongs to none.
std::string MoveForTwo(const Clip& clip)
{
    const std::string& name = clip.Name();
    return name.ends_with(endOfAction) ? name.substr(0, name.size() - endOfAction.size()) : "";
}

using Clips = std::vector<std::shared_ptr<Clip>>;

/// The first of the clips for this move and this fighter; null if there is none.
std::shared_ptr<Clip> HalfOf(const Clips& clips, const std::string& move, std::string_view end)
{
    const auto found = std::ranges::find(clips, move + std::string(end), [](const auto& clip) { return clip->Name(); });
    return found == clips.end() ? nullptr : *found;
}

const std::string leadingHand = "HandL"; // the hand that is nearer to the opponent
constexpr float windUp = 0.2f;           // seconds before and after a blow in which the hand is busy

/// Whether the hand goes for the opponent's hips or legs at the beginning of the clip, so that the attacker dives.
bool IsDivingFor(const ClipTouches::Grip& grip)
{
    constexpr float soon = 0.3f; // seconds
    return grip.begin < soon && (grip.partnerSpot.starts_with("Hips") || grip.partnerSpot.starts_with("Thigh"));
}

/// Whether the attacker's leading hand can be on the opponent, who must be standing. Until the clip's first grip or
/// blow, the hand stays there if it `isLeading` from the clip before; but an attacker who steps up, runs at the
/// opponent or breaks free doesn't reach out for the neck. After the last grip or blow, it reaches out for the next
/// clip.
bool CanLead(const PlayedClip& played, const SceneObject& opponent, bool isLeading)
{
    constexpr float standing = 0.5f; // metres: an opponent whose hips are lower than this isn't standing
    // longest: seconds after the beginning of a clip, and before its end, in which the hand may reach out
    constexpr float longest = 0.5f;
    const SceneObject* hips = opponent.FindDeep("Hips");
    if (!played.IsAttacker() || !hips) return false;
    float first = played.clip.Length(), last = 0.0f;
    for (const ClipTouches::Grip& grip : played.clip.touches->grips) {
        first = std::min(first, grip.begin);
        if (grip.hand != leadingHand) continue;
        last = std::max(last, grip.end);
        isLeading &= !IsDivingFor(grip);
    }
    for (const ClipBlow& blow : played.clip.blows) {
        first = std::min(first, blow.time - windUp);
        last = std::max(last, blow.time + windUp);
    }
    const float now = played.place * played.clip.Length();
    const float earliest = std::max(last, played.clip.Length() - longest);
    const bool hasContact = last > 0.0f, isFree = (isLeading && now < std::min(first, longest)) || now > earliest;
    return hasContact && isFree && hips->Position().y - opponent.Position().y > standing;
}

/// Whether the attacker's leading hand neither holds the opponent in the clip nor strikes.
bool IsLeadingHandFree(const PlayedClip& attacker)
{
    const float now = attacker.place * attacker.clip.Length();
    return std::ranges::none_of(
               attacker.clip.touches->grips,
               [&](const auto& grip) { return grip.hand == leadingHand && grip.begin <= now && now <= grip.end; }) &&
           std::ranges::none_of(attacker.clip.blows, [&](const ClipBlow& blow) {
               return blow.limb == leadingHand && std::abs(blow.time - now) < windUp;
           });
}

/// Whether the fighter holds the dazed opponent, while it isn't decided yet which special follows.
bool IsChoosing(const ControlsScript& fighter, const PlayedClip& opponent)
{
    const Ptr<MoveInfo>& move = fighter.currentMove;
    return move && move->m_reversalType == eReversalResult::LOOP && opponent.IsDazed();
}

/// Whether the fighters can reach each other. An attacker who is farther away is about to run.
bool AreNear(const PlayedPair& fighters)
{
    constexpr float farthest = 1.35f; // metres
    return glm::distance(fighters[0].figure.Position(), fighters[1].figure.Position()) < farthest;
}

/// The second of the clip in which a limb or hand first touches the opponent.
float TouchIn(const Clip& clip)
{
    if (!clip.blows.empty()) return clip.blows.front().time;
    constexpr float closed = 0.06f; // seconds until the hands lie on the opponent, who isn't where the clip has them
    float first = clip.Length();
    if (clip.touches)
        for (const ClipTouches::Grip& grip : clip.touches->grips) first = std::min(first, grip.begin + closed);
    return first;
}

/// The second of the clip that is drawn `now`, in seconds since a special has begun. The fight counts the first hit
/// when it may, and in this moment the limb must touch the opponent, whenever it does so in the clip. A limb that has
/// met nobody by then goes back the way it came.
float InTimeForTouch(const Clip& clip, const MoveInfo& move, float now)
{
    constexpr float swing = 1.5f;  // how much more time the limb takes to wind up than to strike
    constexpr float behind = 1.5f; // frames of the move by which the drawn clip is behind it
    if (move.hits.empty()) return now;
    const Hit& hit = *move.hits.front();
    const auto drawnAt = [&](int frame) { return (static_cast<float>(frame) - behind) / static_cast<float>(move.fps); };
    const float counted = drawnAt(hit.activeFramesBegin), touch = TouchIn(clip);
    if (now < counted) return touch * std::pow(now / counted, swing);
    const float late = drawnAt(hit.activeFramesEnds + 1), missed = move.hitConfirmOnStrike ? 0.0f : now - late;
    if (missed <= 0.0f) return touch + now - counted;
    constexpr float turning = 0.05f, hurry = 1.6f; // turning: seconds in which the limb turns back
    const float beyond = (late - counted) * (1.0f - glm::smoothstep(0.0f, turning, missed));
    return std::max(touch + beyond - hurry * missed, 0.0f);
}

/// The second until which a clip goes on with the push that has ended the clip before it; 0 if it begins with something
/// else.
float EndOfPush(const Clip& clip)
{
    constexpr float soon = 0.15f, after = 0.06f; // seconds
    return clip.blows.empty() || clip.blows.front().time > soon ? 0.0f : clip.blows.front().time + after;
}

}

PlayedPair DrawnGrip::Draw(const PlayedPair& played, const Fighters& fighters, float seconds)
{
    PlayedPair drawn = DrawHold(played, fighters, seconds);
    SendAway(played[1 - m_lastSeizer]);
    Lead(drawn, fighters, seconds);
    return drawn;
}

PlayedPair DrawnGrip::DrawHold(const PlayedPair& played, const Fighters& fighters, float seconds)
{
    for (size_t i = 0; i < played.size(); ++i)
        if (m_layers[i].BelongTo(played[i].figure,
                                 fighters[i]->myMoveSetScript->animatorControl->animator->FigureSkeleton()))
            ReadAhead(*fighters[i], i);
    for (const size_t seizer : {0, 1}) {
        const Ptr<MoveInfo>& move = fighters[seizer]->currentMove;
        if (!move || !move->animationClip) continue;
        if (move->m_reversalType == eReversalResult::INIT_1) {
            const std::string way = MoveForTwo(*move->animationClip);
            if (!std::exchange(m_isBeginning, true)) Choose(way, seizer);
            if (way != m_way) return Leave(played, seconds); // a takedown, which follows the beginning of the special
            if (!move->hitConfirmOnStrike) return Reach(played, *move, seizer, seconds);
            if (m_answer) return Seize(played, *move, seizer, seconds);
        }
        if (move->m_reversalType == eReversalResult::INIT_2) return Hold(played, fighters, seizer, seconds);
        if (move->m_reversalType == eReversalResult::REACTION_REVERSE) {
            const std::string way = MoveForTwo(*move->animationClip);
            return DrawOwn(played, seizer, way, Part::Reversing, seconds);
        }
        if (IsChoosing(*fighters[seizer], played[1 - seizer])) return Relish(played, seizer, seconds);
    }
    m_isBeginning = false;
    return Leave(played, seconds);
}

void DrawnGrip::Choose(const std::string& way, size_t seizer)
{
    // two fighters of one class have the same grips
    const bool isSame = way == std::exchange(m_way, way) && m_own[seizer] == m_own[std::exchange(m_lastSeizer, seizer)];
    m_isOther = isSame && !m_isOther && HalfOf(m_others, way, endOfAction);
    const Clips& grips = m_isOther ? m_others : m_own[seizer];
    m_reaching = HalfOf(grips, way, endOfAction);
    m_answer = HalfOf(m_reaching ? grips : m_answers, way, endOfReaction);
    const std::string next = way.substr(0, way.size() - 1) + "2"; // ShoveInit1 is followed by ShoveInit2
    m_push = {HalfOf(grips, next, endOfAction), HalfOf(grips, next, endOfReaction)};
    if (!m_push[0] || !m_push[1] || EndOfPush(*m_push[0]) <= 0.0f) m_push = {};
}

PlayedPair DrawnGrip::Reach(const PlayedPair& played, const MoveInfo& move, size_t seizer, float seconds)
{
    const PlayedPair drawn = Leave(played, seconds);
    if (!m_reaching && move.hits.empty()) return drawn; // a pin, to which the fighter may still be on the way
    const PlayedClip& own = played[seizer];
    const Clip& clip = m_reaching ? *m_reaching : own.clip;
    const float now = InTimeForTouch(clip, move, own.place * own.clip.Length());
    const PlayedClip reaching = own.In(clip, std::min(now / clip.Length(), 1.0f), own.weight);
    Lay(reaching, seizer, own.weight);
    KeepPoses();
    m_left[seizer] = 1.0f; // if the opponent blocks, the fight's next pose is far from this one
    return seizer == 0 ? PlayedPair{reaching, drawn[1]} : PlayedPair{drawn[0], reaching};
}

void DrawnGrip::ReadAhead(const ControlsScript& fighter, size_t index)
{
    m_own[index] = OwnClips("grips", fighter);
    m_others = Resources::LoadAll<Clip>("animations/grips/AGAIN");
    m_answers.clear();
    for (const std::string grip : {"Grapple", "Headlock", "Clinch", "Wrist", "Kick", "Pull", "Shove"})
        m_answers.push_back(Resources::Load<Clip>("animations/" + grip + "Init1" + std::string(endOfReaction)));
}

float DrawnGrip::SeizedShare() const { return glm::smoothstep(0.0f, m_secondsToSeize, m_seized); }

float DrawnGrip::Approach(float seconds)
{
    const float before = SeizedShare();
    m_seized += seconds;
    return before < 1.0f ? (SeizedShare() - before) / (1.0f - before) : 1.0f;
}

PlayedPair DrawnGrip::Seize(const PlayedPair& played, const MoveInfo& move, size_t seizer, float seconds)
{
    // seconds in which a struck fighter bends; in which two fighters lean into a lock, or a fighter who is still bent
    // by an earlier blow straightens up; and in which a pushed fighter comes back from where the push has sent the body
    constexpr float struck = 0.15f, locked = 0.3f, pushed = 0.25f;
    // How much faster the rest of the clip is drawn, since the fight goes on to the hold before the clip has ended. A
    // push must have sent the opponent away by then.
    constexpr float hurry = 1.3f, inPush = 2.0f;
    constexpr float resting = 0.05f; // seconds for which what pushes stays on the body before it gives way
    const PlayedClip &own = played[seizer], &other = played[1 - seizer];
    const Clip& clip = m_reaching ? *m_reaching : own.clip;
    // draws the seized fighter from the pose before the grip, and not in the recoil that the fight plays
    m_layers[1 - seizer].TurnToKept(1.0f);
    if (m_part != Part::Seizing) {
        m_seized = m_push[0] ? -resting : 0.0f;
        const bool isLock = clip.touches && !clip.touches->grips.empty();
        m_secondsToSeize = isLock || IsBentDouble(other.figure) ? locked : m_push[0] ? pushed : struck;
    }
    m_part = Part::Seizing;
    const float step = Approach(seconds);
    const auto drawnIn = [&](const Clip& action, const Clip& reaction, float now) {
        const float place = std::min(now / action.Length(), 1.0f);
        const PlayedClip holding = own.In(action, place, own.weight), held = other.In(reaction, place, SeizedShare());
        Lay(holding, seizer, 1.0f);
        Lay(held, 1 - seizer, step);
        KeepPoses();
        return seizer == 0 ? PlayedPair{holding, held} : PlayedPair{held, holding};
    };
    if (m_push[0] && m_seized > 0.0f)
        return drawnIn(*m_push[0], *m_push[1], std::min(m_seized * inPush, EndOfPush(*m_push[0])));
    return drawnIn(clip, *m_answer, InTimeForTouch(clip, move, own.place * own.clip.Length()) + m_seized * hurry);
}

void DrawnGrip::SendAway(const PlayedClip& pushed) const
{
    constexpr float light = 0.32f, heavy = 0.16f;                 // metres that the lightest and the heaviest bodies go
    constexpr float there = 0.12f, leaving = 0.15f, back = 0.36f; // seconds
    const bool isPushed = m_push[0] && (m_part == Part::Seizing || m_part == Part::Holding);
    SceneObject* hips = isPushed ? pushed.figure.FindDeep("Hips") : nullptr;
    const float share = glm::smoothstep(0.0f, there, m_seized) * (1.0f - glm::smoothstep(leaving, back, m_seized));
    if (!hips || share <= 0.0f) return;
    hips->SetPosition(hips->Position() - pushed.figure.Forward() * (std::lerp(light, heavy, pushed.heft) * share));
}

PlayedPair DrawnGrip::Hold(const PlayedPair& played, const Fighters& fighters, size_t seizer, float seconds)
{
    const Clips& grips = m_isOther ? m_others : m_own[seizer];
    const std::string way = MoveForTwo(*fighters[seizer]->currentMove->animationClip);
    const std::shared_ptr<Clip> action = HalfOf(grips, way, endOfAction), reaction = HalfOf(grips, way, endOfReaction);
    const bool isOwn = action && reaction;
    // Whether the fight is still fading over to the clips of the hold. The drawing doesn't wait for this: both fighters
    // are drawn on their way into the hold at once.
    const bool isBlending =
        SeizedShare() < 1.0f || std::ranges::any_of(played, [](const PlayedClip& one) { return one.weight < 1.0f; });
    if (!isOwn && (!isBlending || m_part == Part::Apart)) {
        KeepPoses();
        return played;
    }
    m_part = Part::Holding;
    const float step = Approach(seconds);
    // A push has already been drawn until it throws the opponent back. The clip gets level with the fight's by and by.
    constexpr float level = 0.3f; // seconds after which it has done so
    const float ahead = isOwn ? EndOfPush(*action) / action->Length() : 0.0f;
    const auto goneOn = [&](float place) {
        return place + ahead * std::max(1.0f - place * played[seizer].clip.Length() / level, 0.0f);
    };
    const auto isPushing = [&](size_t i) { return i == seizer && ahead > 0.0f; }; // and so is in this clip already
    const auto drawnIn = [&](size_t i) {
        // true as long as the fight still plays another clip than the hold's for this fighter; it changes the clip a
        // step later
        const bool isLate = !played[i].clip.touches;
        const Clip& clip = isOwn ? i == seizer ? *action : *reaction : isLate && m_answer ? *m_answer : played[i].clip;
        const float place = !isLate ? played[i].place : isOwn ? 0.0f : 1.0f;
        return played[i].In(clip, goneOn(place), isPushing(i) ? 1.0f : SeizedShare());
    };
    const PlayedPair drawn{drawnIn(0), drawnIn(1)};
    for (size_t i = 0; i < drawn.size(); ++i) {
        m_layers[i].TurnToKept(1.0f);
        Lay(drawn[i], i, isPushing(i) ? 1.0f : step);
    }
    KeepPoses();
    return drawn;
}

PlayedPair DrawnGrip::Relish(const PlayedPair& played, size_t seizer, float seconds)
{
    const std::string way = AreNear(played) ? "Relish" : "RelishAfar";
    return DrawOwn(played, seizer, way, Part::Relishing, seconds);
}

PlayedPair DrawnGrip::DrawOwn(const PlayedPair& played, size_t leader, const std::string& way, Part part, float seconds)
{
    constexpr float secondsToBegin = 0.2f;
    const std::shared_ptr<Clip> action = HalfOf(m_own[leader], way, endOfAction),
                                reaction = HalfOf(m_own[leader], way, endOfReaction);
    if (!action || !reaction) return Leave(played, seconds);
    if (std::exchange(m_part, part) != part) {
        m_seized = 0.0f;
        m_secondsToSeize = secondsToBegin;
    }
    const float step = Approach(seconds);
    const float place = part == Part::Reversing ? played[leader].place : std::min(m_seized / action->Length(), 1.0f);
    const auto drawnIn = [&](size_t i) {
        return played[i].In(i == leader ? *action : *reaction, place, SeizedShare());
    };
    const PlayedPair drawn{drawnIn(0), drawnIn(1)};
    Lay(drawn, step);
    return drawn;
}

/// Fades from the drawn grip to the poses of the fight. These may be quite different, since the opponent can reverse
/// the grip at any moment. `seconds` is the time since the last frame.
PlayedPair DrawnGrip::Leave(const PlayedPair& played, float seconds)
{
    constexpr float secondsToLeave = 0.12f, fastest = 10.0f; // radians a second that the hips turn at most
    if (m_part != Part::Apart && m_part != Part::Seizing) m_left = {1.0f, 1.0f};
    m_part = Part::Apart;
    for (size_t i = 0; i < m_layers.size(); ++i) {
        // Each frame begins with the pose of the last one, so that a fighter who has kicked with the back to the
        // opponent turns round in one direction.
        if (m_left[i] > 0.0f) {
            const float before = std::max(m_left[i], m_layers[i].TurnFromKept() / (fastest * secondsToLeave));
            m_left[i] = Towards(before, 0.0f, seconds / secondsToLeave);
            m_layers[i].TurnToKept(m_left[i] / before);
        }
        m_layers[i].StorePose();
    }
    return played;
}

void DrawnGrip::Lead(PlayedPair& drawn, const Fighters& fighters, float seconds)
{
    constexpr float secondsToSeize = 0.12f;
    const bool isNear = AreNear(drawn);
    for (size_t i = 0; i < drawn.size(); ++i) {
        // while the fighters hold each other, the hand that doesn't strike stays on the neck between the blows
        const bool isHolding = m_part == Part::Holding && drawn[i].IsAttacker() &&
                               !drawn[i].clip.touches->grips.empty() && IsLeadingHandFree(drawn[i]);
        const bool canLead = isNear && (isHolding || CanLead(drawn[i], drawn[1 - i].figure, m_leading[i] > 0.0f) ||
                                        IsChoosing(*fighters[i], drawn[1 - i]));
        m_leading[i] = Towards(m_leading[i], canLead ? 1.0f : 0.0f, seconds / secondsToSeize);
        if (m_leading[i] > 0.0f) drawn[i].lead = {drawn[i].OwnSide(leadingHand), m_leading[i]};
    }
}

void DrawnGrip::KeepPoses()
{
    for (ClipLayer& layer : m_layers) layer.StorePose();
}

void DrawnGrip::Lay(const PlayedClip& drawn, size_t fighter, float share)
{
    m_layers[fighter].BlendTowards(drawn.clip, drawn.place, drawn.isMirrored, share);
}

void DrawnGrip::Lay(const PlayedPair& drawn, float step)
{
    for (size_t i = 0; i < drawn.size(); ++i) {
        m_layers[i].TurnToKept(1.0f);
        Lay(drawn[i], i, step);
    }
    KeepPoses();
}
