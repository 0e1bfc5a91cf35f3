#include "fight/presentation/DrawnGrip.h"

#include "engine/anim/Reach.h"
#include "engine/data/Resources.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "roster/CharacterDetails.h"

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

/// The fighter's own grips, followed by those of the fighter's class.
Clips GripsOf(const ControlsScript& fighter)
{
    Clips grips;
    if (const auto& details = fighter.m_CharacterDetailsRef)
        for (const std::string& folder : {details->m_charAssetName, std::string(EnumText(details->m_characterColors))})
            std::ranges::move(Resources::LoadAll<Clip>("animations/grips/" + folder), std::back_inserter(grips));
    return grips;
}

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

PlayedClip DrawnIn(const Clip& clip, const PlayedClip& played, float place, float weight)
{
    return {played.figure, clip, place, played.isMirrored, played.hipHeight, weight};
}

}

PlayedPair DrawnGrip::Draw(const PlayedPair& played, const Fighters& fighters, float seconds)
{
    PlayedPair drawn = DrawHold(played, fighters, seconds);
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
            if (!move->hitConfirmOnStrike) return Reach(played, seizer, seconds);
            if (m_answer) return Seize(played, seizer, *m_answer, seconds);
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
}

PlayedPair DrawnGrip::Reach(const PlayedPair& played, size_t seizer, float seconds)
{
    const PlayedPair drawn = Leave(played, seconds);
    if (!m_reaching) return drawn;
    const PlayedClip &own = played[seizer], reaching = DrawnIn(*m_reaching, own, own.place, own.weight);
    Lay(reaching, seizer, own.weight);
    KeepPoses();
    m_left[seizer] = 1.0f; // if the opponent blocks, the fight's next pose is far from this one
    return seizer == 0 ? PlayedPair{reaching, drawn[1]} : PlayedPair{drawn[0], reaching};
}

void DrawnGrip::ReadAhead(const ControlsScript& fighter, size_t index)
{
    m_own[index] = GripsOf(fighter);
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

PlayedPair DrawnGrip::Seize(const PlayedPair& played, size_t seizer, const Clip& answer, float seconds)
{
    // seconds in which a fighter who is struck bends, and in which two fighters lean into a lock, or one who is still
    // bent by an earlier blow straightens up
    constexpr float struck = 0.1f, locked = 0.3f;
    // The fight goes on to the hold before the clip has ended, so the rest of the clip is drawn faster.
    constexpr float hurry = 1.3f;
    const PlayedClip &own = played[seizer], &other = played[1 - seizer];
    const Clip& clip = m_reaching ? *m_reaching : own.clip;
    // draws the seized fighter from the pose before the grip, and not in the recoil that the fight plays
    m_layers[1 - seizer].TurnToKept(1.0f);
    if (m_part != Part::Seizing) {
        m_seized = 0.0f;
        const bool isLock = clip.touches && !clip.touches->grips.empty();
        m_secondsToSeize = isLock || IsBentDouble(other.figure) ? locked : struck;
    }
    m_part = Part::Seizing;
    const float step = Approach(seconds), place = std::min(own.place + m_seized * hurry / clip.Length(), 1.0f);
    const PlayedClip holding = DrawnIn(clip, own, place, own.weight),
                     held = DrawnIn(answer, other, place, SeizedShare());
    Lay(holding, seizer, 1.0f);
    Lay(held, 1 - seizer, step);
    KeepPoses();
    return seizer == 0 ? PlayedPair{holding, held} : PlayedPair{held, holding};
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
    const auto drawnIn = [&](size_t i) {
        // true as long as the fight still plays another clip than the hold's for this fighter; it changes the clip a
        // step later
        const bool isLate = !played[i].clip.touches;
        const Clip& clip = isOwn ? i == seizer ? *action : *reaction : isLate && m_answer ? *m_answer : played[i].clip;
        return DrawnIn(clip, played[i], !isLate ? played[i].place : isOwn ? 0.0f : 1.0f, SeizedShare());
    };
    const PlayedPair drawn{drawnIn(0), drawnIn(1)};
    Lay(drawn, step);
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
        return DrawnIn(i == leader ? *action : *reaction, played[i], place, SeizedShare());
    };
    const PlayedPair drawn{drawnIn(0), drawnIn(1)};
    Lay(drawn, step);
    return drawn;
}

/// Fades from the drawn grip to the poses of the fight. These may be quite different, since the opponent can reverse
/// the grip at any moment. `seconds` is the time since the last frame.
PlayedPair DrawnGrip::Leave(const PlayedPair& played, float seconds)
{
    constexpr float secondsToLeave = 0.12f;
    if (m_part != Part::Apart && m_part != Part::Seizing) m_left = {1.0f, 1.0f};
    m_part = Part::Apart;
    for (size_t i = 0; i < m_layers.size(); ++i) {
        m_left[i] = Towards(m_left[i], 0.0f, seconds / secondsToLeave);
        if (m_left[i] > 0.0f)
            m_layers[i].TurnToKept(m_left[i]);
        else
            m_layers[i].Keep();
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
    for (ClipLayer& layer : m_layers) layer.Keep();
}

void DrawnGrip::Lay(const PlayedClip& drawn, size_t fighter, float share)
{
    m_layers[fighter].Lay(drawn.clip, drawn.place, drawn.isMirrored, share);
}

void DrawnGrip::Lay(const PlayedPair& drawn, float step)
{
    for (size_t i = 0; i < drawn.size(); ++i) {
        m_layers[i].TurnToKept(1.0f);
        Lay(drawn[i], i, step);
    }
    KeepPoses();
}
