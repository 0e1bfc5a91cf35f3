/*
 * Puts a weapon in a fighter's hand for part of a move, and advances its clip and effects with the
 * steps of the fight. Show attaches it, resets both clocks and poses the start of the clip while
 * the meshes are still hidden. Step then either puts the weapon away, or reveals it, starts the
 * effects that are due and poses the clip. A clip name that isn't empty marks the weapon as shown,
 * so Hide clears it.
 */
#include "fight/presentation/WeaponScript.h"

#include "engine/anim/LegacyAnimation.h"
#include "engine/base/Fields.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/controller/ControlsScript.h"
#include "fight/effects/VFXManager.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/QuickCharacterController.h"

namespace {

constexpr int stepsUntilSeen = 2;
constexpr float framesPerSecond = 30.0f; // rate at which the frames of effects are counted

}

void WeaponScript::OnCreated()
{
    m_meshes.clear();
    for (MeshRenderer* mesh : Object().GetAllInChildren<MeshRenderer>(true)) m_meshes.emplace_back(mesh);
    if (m_animation) m_animation->SetEnabled(false); // switched off, since the fight's steps move the clip on
}

void WeaponScript::Show(const QuickCharacterController& holder, bool isPlayer, Use use)
{
    m_use = std::move(use);
    m_AnimTime = m_shownSeconds = 0.0f;
    m_nextEffect = 0;
    // The count falls in Step, so the meshes appear in the second step after this call.
    m_stepsUnseen = stepsUntilSeen;
    m_strAnimName = isPlayer || m_allowMirror ? "default" : "default_opp";
    Object().SetActive(true);
    MeshVisible(false);
    SetParent(holder, isPlayer);
    if (!isPlayer && originalObjects && objectToFlip) {
        originalObjects->SetActive(false);
        objectToFlip->SetActive(true);
    }
    if (m_animation) m_animation->Play(m_strAnimName);
    Pose();
}

void WeaponScript::Hide()
{
    m_strAnimName.clear();
    // Lets go of the move and the effects. Since the move is null from here on, call Step only
    // while IsShown is true.
    m_use = {};
    Object().SetActive(false);
}

void WeaponScript::SetParent(const QuickCharacterController& holder, bool isPlayer)
{
    SceneObject* hand = holder.GetNodeForWeapon(isPlayer ? m_boneName : m_oppBone);
    if (!hand) return;
    const bool isMirrored = !isPlayer && m_allowMirror;
    Object().SetParent(hand, false);
    Object().SetLocalPosition(Vec3(0.0f));
    // Both half turns together negate x and y, and the scale of -1 negates all three axes. What
    // remains is a reflection in z: a point at (1, 2, 3) ends up at (1, 2, -3).
    Object().SetLocalRotation(FromEuler(isMirrored ? Vec3(180.0f, 180.0f, 0.0f) : Vec3(0.0f)));
    Object().SetLocalScale(Vec3(isMirrored ? -1.0f : 1.0f));
}

void WeaponScript::MeshVisible(bool isVisible)
{
    for (const Ref<MeshRenderer>& mesh : m_meshes)
        if (mesh) mesh->SetEnabled(isVisible);
}

void WeaponScript::Step(const ControlsScript& fighter)
{
    // Another move ends the use early. With a last frame of 40, frame 39 is the last that still
    // moves the weapon; effects not yet started by then are dropped.
    if (fighter.currentMove != m_use.move || m_use.move->currentFrame >= m_use.lastFrame) return Hide();
    if (m_stepsUnseen > 0 && --m_stepsUnseen == 0) MeshVisible(true);
    m_shownSeconds += Time::FixedDelta();
    PlayEffects(fighter.m_mirror);
    // This clock follows the speed of the fighter's animation, while m_shownSeconds doesn't: at
    // half speed the clip takes twice as long, but the effects start at their usual time.
    m_AnimTime += fighter.myMoveSetScript->GetAnimationSpeed() * Time::FixedDelta();
    Pose();
}

void WeaponScript::PlayEffects(int mirror)
{
    // Stops at the first effect that isn't due, so the list must be sorted by frame; an earlier
    // frame further back would wait. Frame 15 is due after 0.5 seconds. m_nextEffect keeps an
    // effect from starting twice.
    for (; m_nextEffect < static_cast<int>(m_use.effects.size()); ++m_nextEffect) {
        const WeaponVFXConfig& effect = m_use.effects[static_cast<size_t>(m_nextEffect)];
        if (static_cast<float>(effect.m_frameNo) > m_shownSeconds * framesPerSecond) return;
        constexpr float itsOwnTime = -1.0f;
        VFXManager::PlayVFX(effect.m_VFX, GetWpnVFXTransform(effect.m_Helper), mirror, effect.m_Offset,
                            effect.m_isSticky, itsOwnTime);
    }
}

void WeaponScript::Pose()
{
    LegacyState* state = m_animation ? m_animation->State(m_strAnimName) : nullptr;
    if (!state) return;
    state->time = m_AnimTime;
    m_animation->Sample();
}

SceneObject& WeaponScript::GetWpnVFXTransform(eWeaponHelpers place) const
{
    SceneObject* found = place == eWeaponHelpers::None ? nullptr : Object().FindDeep(EnumText(place));
    return found ? *found : Object();
}

void WeaponScript::Use::Describe(Fields& f) { MEMBERS(f, move, lastFrame, isForTaunt, effects); }

void WeaponScript::Describe(Fields& f)
{
    MEMBERS(f, m_animation, m_boneName, m_oppBone, m_allowMirror, originalObjects, objectToFlip, m_meshes, m_use,
            m_strAnimName, m_AnimTime, m_shownSeconds, m_stepsUnseen, m_nextEffect);
}
