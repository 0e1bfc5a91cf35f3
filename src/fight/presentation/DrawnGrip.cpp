#include "fight/presentation/DrawnGrip.h"

#include "engine/data/Resources.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"

#include <algorithm>

DrawnGrip::Pair DrawnGrip::Draw(const Pair& played, const Fighters& fighters, float seconds)
{
    for (size_t i = 0; i < played.size(); ++i)
        m_layers[i].BelongTo(played[i].figure,
                             fighters[i]->myMoveSetScript->animatorControl->animator->FigureSkeleton());
    for (const size_t seizer : {0, 1}) {
        const Ptr<MoveInfo>& move = fighters[seizer]->currentMove;
        if (!move || !move->animationClip) continue;
        if (move->m_reversalType == eReversalResult::INIT_1 && move->hitConfirmOnStrike)
            if (const Clip* answer = AnswerTo(*move->animationClip)) return Seize(played, seizer, *answer, seconds);
        if (move->m_reversalType == eReversalResult::INIT_2 && m_seized > 0.0f) return Hold(played);
    }
    m_seized = 0.0f;
    return played;
}

DrawnGrip::Pair DrawnGrip::Seize(const Pair& played, size_t seizer, const Clip& answer, float seconds)
{
    // The fight goes on to the hold before the clip has ended, so the rest of it is drawn faster.
    constexpr float secondsToSeize = 0.1f, hurry = 1.3f;
    m_seized += seconds;
    const PlayedClip &own = played[seizer], &other = played[1 - seizer];
    const float place = std::min(own.place + m_seized * hurry / own.clip.Length(), 1.0f),
                share = std::min(m_seized / secondsToSeize, 1.0f);
    const PlayedClip holding{own.figure, own.clip, place, own.isMirrored, own.hipHeight, own.weight},
        held{other.figure, answer, place, other.isMirrored, other.hipHeight, share};
    m_layers[1 - seizer].ReturnToKept(); // instead of the recoil
    const Pair drawn = seizer == 0 ? Pair{holding, held} : Pair{held, holding};
    Lay(drawn, share);
    return drawn;
}

/// The fight still blends into the clips of the hold, in which the two are drawn already.
DrawnGrip::Pair DrawnGrip::Hold(const Pair& played)
{
    if (std::ranges::all_of(played, [](const PlayedClip& one) { return one.weight == 1.0f; })) return played;
    Pair drawn = played;
    for (PlayedClip& one : drawn) one.weight = 1.0f;
    Lay(drawn, 1.0f);
    return drawn;
}

void DrawnGrip::Lay(const Pair& drawn, float share)
{
    for (size_t i = 0; i < drawn.size(); ++i)
        m_layers[i].Lay(drawn[i].clip, drawn[i].place, drawn[i].isMirrored, share);
}

const Clip* DrawnGrip::AnswerTo(const Clip& reaching)
{
    constexpr std::string_view ending = "Action";
    const std::string& name = reaching.Name();
    if (name != m_answered && name.ends_with(ending)) {
        m_answered = name;
        m_answer = Resources::Load<Clip>("animations/" + name.substr(0, name.size() - ending.size()) + "Reaction");
    }
    return name == m_answered ? m_answer.get() : nullptr;
}

void DrawnGrip::Settle()
{
    if (m_seized > 0.0f) return;
    for (ClipLayer& layer : m_layers) layer.Keep();
}
