#include "fight/presentation/DrawnStrike.h"

#include "engine/anim/Clip.h"
#include "engine/data/Resources.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/OwnClips.h"

#include <algorithm>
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
    if (std::exchange(m_clip, &shown.clip) != &shown.clip) m_before = std::exchange(m_struck, {});
    m_layer.TurnTo(m_before, 1.0f - shown.weight);
    if (!Has(shown.clip)) return;
    m_layer.Lay(shown.clip, shown.place, shown.isMirrored, shown.weight * ShareOf(shown));
    m_layer.Read(m_struck);
}

bool DrawnStrike::Has(const Clip& clip) const
{
    return std::ranges::any_of(m_blows, [&](const Blow& it) { return it.own.get() == &clip; });
}
