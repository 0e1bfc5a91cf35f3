#include "localmp/presenter/LocalMpSnapshotApplier.h"

#include "engine/scene/SceneObject.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/camera/CameraScript.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/effects/VFXManager.h"
#include "fight/engine/KRN.h"
#include "fight/events/NoticeEvents.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <cmath>

namespace {

bool Has(const LocalMpFighterState& state, unsigned flag) { return (state.Flags & flag) != 0; }

// --- His clips

Ptr<AnimationData> Find(const AnimatorControl& animator, uint32_t hash)
{
    const auto isIt = [&](const Ptr<AnimationData>& clip) {
        return LocalMpSnapshotCodec::HashClipName(clip->clipName) == hash;
    };
    const auto found = std::ranges::find_if(animator.animations, isIt);
    if (found != animator.animations.end()) return *found;
    return isIt(animator.defaultAnimation) ? animator.defaultAnimation : nullptr;
}

void EndMove(ControlsScript& fighter)
{
    if (!fighter.currentMove) return;
    fighter.ReleaseCam();
    if (fighter.cameraScript) fighter.cameraScript->disableFixedUpdate = false;
    VFXManager::SetTrailVFXSpeed(1.0f);
    fighter.currentMove = nullptr;
}

void BeginMove(ControlsScript& fighter, const std::string& name)
{
    EndMove(fighter);
    MoveSetScript& moves = *fighter.myMoveSetScript;
    fighter.currentMove = moves.InstantiateMove(moves.GetMoveByName(name));
}

/// What a move's frames let see and hear, up to the one that it has reached. At rest: the ways of the camera, which
/// then stays where both fighters are seen.
void ShowFrame(ControlsScript& fighter, float time)
{
    if (!fighter.currentMove) return;
    MoveInfo& move = *fighter.currentMove;
    move.currentFrame = static_cast<int>(std::lround(time * static_cast<float>(move.totalFrames)));
    fighter.CheckParticleEffects(move);
    fighter.CheckSlowMoEffects(move);
    fighter.CheckSoundEffects(move);
    fighter.CheckVoiceOverEffects(move, false, false);
    fighter.CheckForModifiers(move);
    fighter.CheckForRopes(move);
}

// --- What is written beside him

void ShowVitals(const ControlsScript& fighter, const LocalMpFighterState& state)
{
    HealthManager& health = *fighter.m_healthManager;
    const float change = state.HpFraction * health.m_FullHealth - health.m_CurrentHealth;
    if (change > 0.5f) health.IncrementHealthInstantly(change);
    if (change < -0.5f) health.DecrementHealthInstantly(-change);
    if (EnergySystem* energy = fighter.MyEnergySystem()) energy->m_energy = state.EnergyFraction * energy->m_maxEnergy;
}

void ShowAbilities(const ControlsScript& fighter, const LocalMpFighterState& state)
{
    for (const Ptr<AbilityBase>& ability : fighter.m_CharacterDetailsRef->GetAllAbilities()) {
        const auto id = static_cast<uint8_t>(ability->m_eAbility);
        const bool isTold = id != 0 && std::ranges::find(state.Abilities, id) != state.Abilities.end();
        if (isTold == ability->IsActive()) continue;
        isTold ? ability->StartAbilityForced(fighter.playerNum) : ability->StopAbility(true);
    }
}

}

void LocalMpSnapshotApplier::Take(const LocalMpSnapshot& snapshot)
{
    m_waiting.push_back(snapshot);
    if (m_waiting.size() <= BufferCapacity) return;
    m_waiting.erase(m_waiting.begin(), m_waiting.end() - static_cast<ptrdiff_t>(BufferedSteps));
}

/// One a step. After a halt, some wait first, so that it doesn't halt again at once.
void LocalMpSnapshotApplier::Advance()
{
    m_isFlowing = !m_waiting.empty() && (m_isFlowing || m_waiting.size() > BufferedSteps);
    if (!m_isFlowing) return;
    m_shown = m_waiting.front();
    m_waiting.pop_front();
    m_isAny = true;
}

void LocalMpSnapshotApplier::Step(ControlsScript& fighter)
{
    const bool isFirst = fighter.playerNum == 1;
    if (isFirst) Advance();
    if (!m_isAny) return fighter.DoFixedUpdate();
    Show(fighter, m_channels[isFirst ? 0 : 1], isFirst ? m_shown.P1 : m_shown.P2);
    const auto count = [this](size_t i) { return static_cast<int>(m_channels[i].combo); };
    if (std::exchange(m_channels[0].combo, m_shown.P1.ComboCount) != m_shown.P1.ComboCount ||
        std::exchange(m_channels[1].combo, m_shown.P2.ComboCount) != m_shown.P2.ComboCount)
        NoticeEvents::OnUpdateComboEvent(count(0), count(1));
}

void LocalMpSnapshotApplier::Show(ControlsScript& fighter, Channel& channel, const LocalMpFighterState& state)
{
    using namespace LocalMpFighterFlags;
    constexpr float restart = 0.3f, drift = 0.1f; // in lengths of a clip
    const bool isMirrored = Has(state, MirrorPositive);
    fighter.Object().SetPosition({state.PosX, state.PosY, state.PosZ});
    fighter.character->SetLocalRotation(glm::angleAxis(glm::radians(state.RotationY), Vec3(0.0f, 1.0f, 0.0f)));
    if (const int side = isMirrored ? 1 : -1; std::exchange(fighter.m_mirror, side) != side)
        fighter.ForceMirror(isMirrored);
    fighter.isBlocking = Has(state, Blocking);
    fighter.isInSpecialMoveFlow = Has(state, SpecialMode);

    AnimatorControl* animator = fighter.myMoveSetScript->animatorControl.Get();
    const Ptr<AnimationData> clip = animator ? Find(*animator, state.AnimHash) : nullptr;
    if (clip) {
        const bool isLoop = clip->wrapMode == WrapMode::Loop;
        const bool isAgain = !isLoop && channel.time - state.NormalizedTime > restart;
        if (std::exchange(channel.clip, state.AnimHash) != state.AnimHash || isAgain) {
            BeginMove(fighter, clip->clipName);
            animator->Play(clip, isAgain ? 0.0f : -1.0f, state.NormalizedTime, isMirrored);
        } else if (!isLoop && std::abs(animator->GetCurrentClipPosition() - state.NormalizedTime) > drift) {
            animator->SetCurrentClipPosition(state.NormalizedTime);
        }
    }
    channel.time = state.NormalizedTime;
    ShowFrame(fighter, state.NormalizedTime);
    ShowVitals(fighter, state);
    ShowAbilities(fighter, state);
}
