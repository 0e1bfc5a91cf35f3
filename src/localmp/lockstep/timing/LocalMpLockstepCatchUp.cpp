#include "localmp/lockstep/timing/LocalMpLockstepCatchUp.h"

#include "determinism/run/DeterminismMode.h"
#include "determinism/run/IDeterministicFight.h"
#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "fight/engine/KRN.h"
#include "fight/tables/DeterminismRootMotionTable.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/diagnosis/LocalMpFightFrameRate.h"
#include "localmp/lockstep/LocalMpLockstepQte.h"
#include "localmp/lockstep/LocalMpLockstepStream.h"
#include "localmp/session/LocalMpLog.h"
#include "localmp/session/LocalMpSessionService.h"

void LocalMpLockstepCatchUp::Create()
{
    Remove();
    SceneObject& object = SceneObject::Create("LocalMpLockstepCatchUp");
    Scenes::KeepAcrossLoads(object);
    object.Add<LocalMpLockstepCatchUp>();
}

void LocalMpLockstepCatchUp::Remove()
{
    if (auto* driver = Scenes::FindComponent<LocalMpLockstepCatchUp>()) driver->Object().Destroy();
}

void LocalMpLockstepCatchUp::Describe(Fields& f) { SKIPPED(f, m_lastFrame, m_lastStepAt, m_isStalled, m_isBroken); }

/// Runs an additional step if the fight is behind: at most one for each regular step, so that the fight doesn't visibly
/// leap.
void LocalMpLockstepCatchUp::OnFixedStep()
{
    if (m_isBroken || !LocalMpLockstepStream::MayCatchUp()) return;
    try {
        if (DeterminismMode::Fight->HasSteps()) DeterminismMode::Fight->RunStep();
    } catch (const std::exception& error) {
        m_isBroken = true;
        LocalMpLog::Error("[LocalMP][lockstep] catch-up threw - off for the rest of this match", error);
    }
}

void LocalMpLockstepCatchUp::OnFrame()
{
    if (!LocalMpLockstepStream::IsRunning()) return;
    LocalMpLockstepStream::ReleaseStalled();
    // goes on computing this device's motion tables, for which the other device may still wait
    DeterminismRootMotionTable::PrebakeTick();
    if (LocalMpLockstepStream::RoundOver())
        LocalMpFightFrameRate::PutBack();
    else if (DeterminismMode::RoundBeganAt >= 0)
        LocalMpFightFrameRate::Measure(Time::UnscaledDelta());
    LocalMpLockstepQte::UpdateScreens();
    // mirrors the joiner's picture, so that both players see their own fighter on the left
    if (Camera* camera = Camera::Main()) camera->isMirrored = !KRN::IsLocal(1);
    NoteLastStep();
    const bool isStalled = Time::UnscaledNow() - m_lastStepAt >= StallSeconds;
    if (std::exchange(m_isStalled, isStalled) != isStalled) OnStalled(isStalled);
}

void LocalMpLockstepCatchUp::OnDestroyed()
{
    if (m_isStalled) OnStalled(false);
}

/// Notes when the match has taken its last step. A match that needn't go on at the moment counts as if it had.
void LocalMpLockstepCatchUp::NoteLastStep()
{
    const LocalMpSessionService* session = LocalMpMatchContext::Session;
    const bool shouldStep = LocalMpMatchContext::FightIsLive && LocalMpMatchContext::IsLockstepLiveOrStalled() &&
                            !session->MatchPaused() && !LocalMpLockstepStream::RoundOver() &&
                            DeterminismMode::RoundBeganAt >= 0;
    const bool hasStepped = std::exchange(m_lastFrame, DeterminismMode::FixedFrame) != DeterminismMode::FixedFrame;
    if (!shouldStep || hasStepped) m_lastStepAt = Time::UnscaledNow();
}
