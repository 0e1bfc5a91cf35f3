#include "fight/presentation/DrawnStrike.h"

#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/OwnClips.h"

#include <algorithm>
#include <utility>

PlayedClip DrawnStrike::Shown(const ControlsScript& fighter, const PlayedClip& played)
{
    if (m_layer.BelongTo(played.figure, fighter.myMoveSetScript->animatorControl->animator->FigureSkeleton())) {
        m_own = OwnClips("strikes", fighter);
        m_clip = nullptr;
    }
    if (played.clip.touches || played.clip.blows.empty()) return played;
    const auto own = std::ranges::find(m_own, played.clip.Name(), [](const auto& clip) { return clip->Name(); });
    return own == m_own.end() ? played : played.In(**own, played.place, played.weight);
}

void DrawnStrike::Draw(const PlayedClip& shown)
{
    if (std::exchange(m_clip, &shown.clip) != &shown.clip) m_before = std::exchange(m_struck, {});
    m_layer.TurnTo(m_before, 1.0f - shown.weight);
    if (std::ranges::find(m_own, m_clip, &std::shared_ptr<Clip>::get) == m_own.end()) return;
    m_layer.Lay(shown.clip, shown.place, shown.isMirrored, shown.weight);
    m_layer.Read(m_struck);
}
