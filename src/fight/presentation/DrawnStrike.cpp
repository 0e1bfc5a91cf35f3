#include "fight/presentation/DrawnStrike.h"

#include "engine/anim/Clip.h"
#include "engine/anim/Reach.h"
#include "engine/data/Resources.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/OwnClips.h"

#include <algorithm>
#include <optional>
#include <utility>

/// How far a blow is drawn instead of the guard: 0 not at all, 1 completely. The clips of all classes begin and end in
/// the fight's stance, so the fighter leaves the guard on the way to the blow, and returns to it on the way back.
static float ShareOf(const PlayedClip& blow)
{
    // the part of the time until the blow lands in which the fighter leaves the guard; seconds from there to the return
    constexpr float leaving = 0.5f, striking = 0.15f;
    const float length = blow.clip.Length(), now = blow.place * length, lands = blow.clip.blows.front().time;
    return glm::smoothstep(0.0f, leaving * lands, now) * (1.0f - glm::smoothstep(lands + striking, length, now));
}

/// Seconds until the blow lands; nothing if the fighter isn't striking alone.
static std::optional<float> UntilLoneBlow(const PlayedClip& striker)
{
    if (striker.clip.touches || striker.clip.blows.empty()) return std::nullopt;
    return striker.clip.blows.front().time - striker.place * striker.clip.Length();
}

/// Seconds by which the fighter's blow must be drawn late, so that the limb is still wound up when the opponent's
/// lands.
static float Lateness(const PlayedClip& own, const PlayedClip& opponent)
{
    // metres between fighters who reach each other; seconds by which blows land together, and after its moment, in
    // which a blow may still count
    constexpr float near = 1.7f, together = 0.02f, late = 0.05f;
    // the part of a blow until which the limb winds up at least, and the seconds in which it then strikes
    constexpr float windUp = 0.55f, striking = 0.16f;
    const auto left = UntilLoneBlow(own), first = UntilLoneBlow(opponent);
    if (!left || !first || *first < -late || *left - *first < together) return 0.0f;
    if (glm::distance(own.figure.Position(), opponent.figure.Position()) > near) return 0.0f;
    const float lands = own.clip.blows.front().time, there = lands - (*left - *first);
    return std::max(there - std::max(lands - striking, windUp * lands), 0.0f);
}

void DrawnStrike::KeepBack(const PlayedClip& own, const PlayedClip& opponent, float seconds)
{
    constexpr float slowing = 0.8f, hurry = 2.0f; // seconds in a second by which the blow gets late, and catches up
    const float wanted = Lateness(own, opponent);
    m_late = UntilLoneBlow(own) ? Towards(m_late, wanted, (wanted > m_late ? slowing : hurry) * seconds) : 0.0f;
}

PlayedClip DrawnStrike::Shown(const ControlsScript& fighter, const PlayedClip& played)
{
    if (m_layer.BelongTo(played.figure, fighter.myMoveSetScript->animatorControl->animator->FigureSkeleton())) {
        m_blows.clear();
        m_struck.clear(); // another figure has other joints
        m_before.clear();
        for (auto& own : OwnClips("strikes", fighter))
            m_blows.emplace_back(Resources::Load<Clip>("animations/" + own->Name()), std::move(own));
        m_clip = nullptr;
    }
    if (played.clip.touches || played.clip.blows.empty()) return played;
    // the fight plays copies, which have the names of its cards
    const auto blow = std::ranges::find_if(
        m_blows, [&](const Blow& it) { return it.fight && &it.fight->Tracks() == &played.clip.Tracks(); });
    return blow == m_blows.end() ? played : played.In(*blow->own, played.place, played.weight);
}

void DrawnStrike::Draw(const PlayedClip& shown)
{
    if (std::exchange(m_clip, &shown.clip) != &shown.clip) {
        m_before = std::exchange(m_struck, {});
        m_faded = 0.0f;
    }
    if (!m_before.empty()) {
        // Each frame begins with the pose of the last one, so that a fighter who was stopped with the back to the
        // opponent turns round in one direction.
        const float step = m_faded < 1.0f ? (shown.weight - m_faded) / (1.0f - m_faded) : 1.0f;
        m_layer.TurnTo(m_before, 1.0f - std::clamp(step, 0.0f, 1.0f));
        m_layer.Read(m_before);
        m_faded = shown.weight;
    }
    if (!Has(shown.clip)) return;
    m_layer.BlendTowards(shown.clip, shown.place, shown.isMirrored, shown.weight * ShareOf(shown));
    m_layer.Read(m_struck);
}

bool DrawnStrike::Has(const Clip& clip) const
{
    return std::ranges::any_of(m_blows, [&](const Blow& it) { return it.own.get() == &clip; });
}
