/*
 * Replaces the clips of both fighters by numbered variants and softens each change. BelongTo must
 * come before Draw, as it binds the layers and loads the clips. Draw poses each figure in its
 * variant, then mixes in the kept pose while a change fades, and otherwise keeps the new pose for
 * the next change.
 */
#include "fight/presentation/ClipsInTurn.h"

#include "engine/anim/Reach.h"
#include "engine/data/Resources.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"

#include <algorithm>

void ClipsInTurn::BelongTo(const PlayedPair& played, const Fighters& fighters)
{
    for (size_t i = 0; i < played.size(); ++i) {
        const auto& skeleton = fighters[i]->myMoveSetScript->animatorControl->animator->FigureSkeleton();
        // The layer must be asked first: the second figure has to be bound even if the clips are
        // already there.
        if (m_layers[i].BelongTo(played[i].figure, skeleton) && m_clips.empty())
            m_clips = Resources::LoadAll<Clip>("animations/" + m_folder);
    }
}

std::shared_ptr<Clip> ClipsInTurn::ClipFor(const PlayedClip& played, int turn) const
{
    const std::string& name = (played.source ? *played.source : played.clip).Name();
    // npos is the largest value, so the minimum finds whichever word occurs. "LiftAction" in turn
    // 2 becomes "Lift2Action"; a name with neither word has no variant.
    const size_t end = std::min(name.rfind("Action"), name.rfind("Reaction"));
    if (end == std::string::npos) return nullptr;
    const std::string wanted = name.substr(0, end) + std::to_string(turn) + name.substr(end);
    const auto found = std::ranges::find(m_clips, wanted, [](const auto& clip) { return clip->Name(); });
    return found == m_clips.end() ? nullptr : *found;
}

PlayedPair ClipsInTurn::Draw(const PlayedPair& played, std::optional<int> turn, float seconds)
{
    constexpr float secondsToChange = 0.16f;
    m_left = Towards(m_left, 0.0f, seconds / secondsToChange);
    if (!turn && m_left <= 0.0f) return played;
    const auto draw = [&](size_t i) {
        const PlayedClip& own = played[i];
        const std::shared_ptr<Clip> clip = turn ? ClipFor(own, *turn) : nullptr;
        if (clip) m_layers[i].BlendTowards(*clip, own.place, own.isMirrored, 1.0f);
        // The kept pose isn't renewed during the fade, or it would follow the mixture. With 0.25
        // left, smoothstep gives it a share of about 0.16.
        if (m_left > 0.0f)
            m_layers[i].TurnToKept(glm::smoothstep(0.0f, 1.0f, m_left));
        else
            m_layers[i].StorePose();
        return clip ? own.In(*clip, own.place, own.weight) : own;
    };
    return {draw(0), draw(1)};
}
