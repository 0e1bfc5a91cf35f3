/*
 * Carries out the state changes of one prop and moves its clip on with the fight's steps. SetState
 * remembers the caster and the move, from which Pace later takes the speed. Enabling chooses the
 * prefix that PlayAnim puts before clip names, so a prop has to be enabled before its clips suit
 * the fighter's side. PlayAnim may start a countdown, at whose end Step hides the prop.
 */
#include "fight/presentation/ModifierController.h"

#include "core/audio/AudioManager.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/anim/LegacyAnimation.h"
#include "engine/anim/MotionSmoother.h"
#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/effects/VFXManager.h"
#include "fight/episodes/FightBase.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/moves/frames/ModifierObject.h"
#include "game/GameManager.h"

namespace {

constexpr int unmirrored = -1;
constexpr float itsOwnTime = -1.0f;

void PlaySound(const ModifierState& state)
{
    // The cage's sound needs both a match of type EVENT_B and a key of its own; in all other
    // cases, also without a current fight, the usual key plays.
    const FightBase* fight = GameManager::CurrentFight();
    const bool isInCage = fight && fight->m_matchType == eMatchType::EVENT_B && !state.m_audioKey_OnCage.empty();
    AudioManager::Instance().PlayAudio(state.m_audioChannel, isInCage ? state.m_audioKey_OnCage : state.m_audioKey);
}

// Searches the object itself and everything below it, and goes on after a match, so that several
// places of the same name are all found.
void Collect(SceneObject& object, const std::string& name, std::vector<SceneObject*>& found)
{
    if (object.Name() == name) found.push_back(&object);
    for (int i = 0; i < object.ChildCount(); ++i) Collect(object.Child(i), name, found);
}

}

void ModifierController::OnCreated()
{
    if (m_animation) m_animation->SetEnabled(false); // switched off, since the fight's steps move the clip on
    Object().GetOrAdd<MotionSmoother>();
}

void ModifierController::SetState(const ModifierObject& object, const ModifierState& state,
                                  const ControlsScript& caster)
{
    // Returns before the caster and the move are replaced, so the prop keeps the pace of its
    // earlier move.
    if (state.m_state == eModifierState::NONE || state.m_state == eModifierState::MAX) return;
    m_caster = caster.myMoveSetScript;
    m_move = caster.currentMove;
    // The prop is placed and active before effects start on it, and is hidden only after they have
    // started, because they take its object as their place.
    if (state.m_state == eModifierState::ENABLE) EnableModifier(object.m_position, object.m_rotation, caster);
    PlayEffects(state, caster);
    if (state.m_state == eModifierState::DISABLE)
        DisableModifier();
    else if (state.m_state != eModifierState::ENABLE && state.m_state != eModifierState::EFFECT_ONLY)
        PlayAnim(state);
}

/// Places the prop on the side to which the fighter looks.
void ModifierController::EnableModifier(Vec3 position, Vec3 rotation, const ControlsScript& caster)
{
    const bool looksLeft = caster.m_mirror == 1;
    m_animIdentifier = looksLeft ? "Opp_" : "";
    // A countdown left from an earlier clip would otherwise hide the prop soon after it appears.
    m_secondsUntilGone = 0.0f;
    // Only x changes its sign: (2, 0, 1) becomes (-2, 0, 1). The rotation is the same for both
    // sides.
    if (looksLeft) position.x = -position.x;
    Object().SetPosition(position);
    Object().SetRotation(FromEuler(rotation));
    if (m_animation) m_animation->Stop();
    Object().SetActive(true);
}

void ModifierController::DisableModifier() { Object().SetActive(false); }

void ModifierController::PlayAnim(const ModifierState& state)
{
    const std::string clip = EnumText(state.m_state);
    if (!m_animation || !m_animation->Play(m_animIdentifier + clip)) return;
    // The length is that of the clip without the prefix, even while the "Opp_" clip plays, so the
    // prop stays equally long on both sides. Without such a clip, the countdown is 0 and the prop
    // stays.
    const LegacyState* plain = m_animation->State(clip);
    m_secondsUntilGone = state.m_disableOnFinish && plain ? plain->Length() : 0.0f;
}

void ModifierController::PlayEffects(const ModifierState& state, const ControlsScript& caster)
{
    if (state.m_audioChannel != eAudioSource::NONE && !caster.isReplaying &&
        DeterminismMode::ShowsNow("Prop " + Name(), static_cast<int>(state.m_state)))
        PlaySound(state);
    VFXManager::PlayVFX(state.m_hitVfx, Object(), unmirrored, state.m_hitEffectOffset, false, itsOwnTime);
    for (const ModifierVFXConfig& effect : state.m_VFXConfigList)
        for (SceneObject* place : GetModiferHelperTrns(effect.m_Helper))
            VFXManager::PlayVFX(effect.m_VFX, *place, unmirrored, effect.m_Offset, effect.m_isSticky, itsOwnTime,
                                effect.m_OrientAsParent);
}

std::vector<SceneObject*> ModifierController::GetModiferHelperTrns(eModifierHelpers place) const
{
    std::vector<SceneObject*> found;
    Collect(Object(), EnumText(place), found);
    return found;
}

/// A prop follows the slow motion of its move.
float ModifierController::Pace() const
{
    // As soon as the caster is in another move, the prop goes on at normal speed.
    const bool isInMove = m_move && m_caster && m_caster->controlsScript->currentMove == m_move;
    return isInMove ? m_caster->GetAnimationSpeed() : 1.0f;
}

void ModifierController::Step(float seconds)
{
    // Scaled once for both the clip and the countdown, which thus stay together: at a pace of 0.5,
    // a step of 0.02 s moves each by 0.01 s.
    seconds *= Pace();
    if (m_animation) m_animation->Step(seconds);
    // The first test keeps a prop without a countdown from being hidden at its first step.
    if (m_secondsUntilGone > 0.0f && (m_secondsUntilGone -= seconds) <= 0.0f) DisableModifier();
}

void ModifierController::Describe(Fields& f)
{
    MEMBERS(f, m_animation, m_animIdentifier, m_move, m_secondsUntilGone);
    f("m_caster", m_caster).SetByCode();
}
