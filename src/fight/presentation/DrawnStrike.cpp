#include "fight/presentation/DrawnStrike.h"

#include "engine/anim/Clip.h"
#include "engine/data/Resources.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/OwnClips.h"

#include <algorithm>
#include <utility>

PlayedClip DrawnStrike::Shown(const ControlsScript& fighter, const PlayedClip& played)
{
    if (m_layer.BelongTo(played.figure, fighter.myMoveSetScript->animatorControl->animator->FigureSkeleton())) {
        m_blows.clear();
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
    if (std::ranges::none_of(m_blows, [&](const Blow& it) { return it.own.get() == m_clip; })) return;
    m_layer.Lay(shown.clip, shown.place, shown.isMirrored, shown.weight);
    m_layer.Read(m_struck);
}
