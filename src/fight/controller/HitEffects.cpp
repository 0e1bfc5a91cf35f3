/*
 * Turns a blow into what the player sees, hears and feels. A landed hit takes its effect options
 * from its strength or from the hit itself, while a block uses one shared set from the config.
 * Both then play a visual effect on a body part, may place a particle where the blow struck, play
 * a sound and store the shaking in the struck fighter, whose fixed step carries it out. The
 * fighter passed in is the struck one; the attacker is reached through opControlsScript.
 */
#include "fight/controller/HitEffects.h"

#include "core/audio/AudioManager.h"
#include "core/input/iOSHapticFeedback.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/effects/AbilityVFXManager.h"
#include "fight/effects/VFXManager.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/physics/HitBoxesScript.h"
#include "fight/presentation/TagAnimController.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

namespace {

/// The body on which the effect is shown: that of the struck fighter, the attacker, or the attacker's helping partner.
const HitBoxesScript& BodyFor(const ControlsScript& struck, const Hit& hit, const HitTypeOptions& effects)
{
    // Seen from the struck fighter, so m_onOpponent means the attacker. If both flags are set, the
    // attacker wins over the partner.
    const bool isOnAttacker = hit.m_overrideVfx ? hit.m_hitEffectOnSelf : effects.m_onOpponent;
    const bool isOnPartner = hit.m_overrideVfx ? hit.m_hitEffectOnAttackingPartner : effects.m_onAttackerPartner;
    if (isOnAttacker) return *struck.opHitBoxesScript;
    const ControlsScript& partner = TagAnimController::PartnerOf(*struck.opControlsScript);
    // A partner who is the attacker means that nobody helps, and the effect falls back to the
    // struck fighter.
    const bool isHelped = &partner != struck.opControlsScript.Get();
    return isOnPartner && isHelped ? *partner.myHitBoxesScript : *struck.myHitBoxesScript;
}

/// Shortens the offset near the edge of the ring, so that the effect stays inside.
Vec3 WithinRing(Vec3 offset, Vec3 anchor)
{
    constexpr float room = 0.75f;
    const float excess = std::abs(anchor.x) - (KRN::config->selectedStage->rightBoundary - room);
    // With the right boundary at 5, the limit is 4.25: an anchor at 4.5 shortens an offset of 1 to
    // 0.75. The offset never drops below zero, and one that is zero or negative stays as it is.
    offset.x -= std::clamp(excess, 0.0f, std::max(offset.x, 0.0f));
    return offset;
}

void ShowEffect(const ControlsScript& fighter, const Hit& hit, const HitTypeOptions& effects)
{
    const BodyPart part = hit.m_overrideVfx ? hit.m_hitEffectBodyPart : effects.m_bodyPart;
    const Ptr<HitBox> struck = fighter.myHitBoxesScript->GetStrokeHitBox();
    // Used when no body part is given: a low hit box puts the effect on the lower torso, anything
    // else, even no hit box, on the upper one.
    const BodyPart torso = struck && struck->type == HitBoxType::low ? BodyPart::lowerTorso : BodyPart::upperTorso;
    const eVFXName own = hit.m_overrideVfx ? hit.m_hitVfx : effects.m_vfxName;
    const bool isAnywhere = part == BodyPart::none;
    const HitBoxesScript& body = isAnywhere ? *fighter.myHitBoxesScript : BodyFor(fighter, hit, effects);
    // Without a body part the offset comes from the options, even if the hit overrides the effect.
    const Vec3 offset = isAnywhere ? effects.m_posOffset : hit.m_hitEffectOffset;
    if (SceneObject* anchor = body.GetTransform(isAnywhere ? torso : part))
        VFXManager::PlayVFX(AbilityVFXManager::Current().EffectOfHit(own, fighter, false), *anchor, -fighter.m_mirror,
                            WithinRing(offset, anchor->Position()),
                            hit.m_overrideVfx ? hit.m_hitEffectSticky : effects.m_isSticky, effects.killTime, false,
                            fighter.opControlsScript->playerNum);
}

void ShowParticle(const ControlsScript& fighter, const Hit& hit, const HitTypeOptions& effects,
                  std::span<const Vec3> location)
{
    if (location.empty() || !effects.hitParticle || !DeterminismMode::ShowsNow("Hit particle", fighter.playerNum))
        return;
    // The spawn point is used as an index, so location must reach as far as the chosen value.
    const HitEffectSpawnPoint at = hit.overrideEffectSpawnPoint ? hit.spawnPoint : effects.spawnPoint;
    effects.hitParticle->InstantiateAt(location[static_cast<size_t>(at)], Quat(1, 0, 0, 0), KRN::gameEngine.Get())
        .DestroyAfter(effects.killTime);
}

void Shake(ControlsScript& fighter, const HitTypeOptions& effects)
{
    // Replaces the whole state, so a new blow restarts the shaking instead of adding to it.
    fighter.shaking = {.shakeDensity = effects.shakeDensity,
                       .shakeCharacter = effects.shakeCharacterOnHit,
                       .shakeCamera = effects.shakeCameraOnHit};
}

/// The key of the blow's sound. The cage has sounds of its own.
const std::string& SoundOf(const HitTypeOptions& effects)
{
    const FightBase* fight = GameManager::CurrentFight();
    const bool isInCage = fight && fight->m_matchType == eMatchType::EVENT_B;
    return isInCage && !effects.m_audioKey_OnCage.empty() ? effects.m_audioKey_OnCage : effects.m_audioKey;
}

/// The key of the blow's sound for this attacker. Fighters with six stars have sounds of their own.
std::string SoundOf(const ControlsScript& attacker, const HitTypeOptions& effects)
{
    const std::string& key = SoundOf(effects);
    // Only the three common keys get the suffix: "Heavy" becomes "Heavy6Star", while a custom key
    // stays unchanged.
    const bool isCommon = key == "Weak" || key == "Medium" || key == "Heavy";
    return isCommon && attacker.m_CharacterDetailsRef->m_characterRarity == eRarity::STAR_6 ? key + "6Star" : key;
}

void MakeHeard(const ControlsScript& fighter, const HitTypeOptions& effects, const std::string& sound)
{
    if (fighter.isReplaying || !DeterminismMode::ShowsNow("Hit", fighter.playerNum)) return;
    // The source follows the struck fighter, not the attacker.
    AudioManager::Instance().PlayAudio(KRN::IsLocal(fighter.playerNum) ? eAudioSource::PLAYER : eAudioSource::ENEMY,
                                       sound);
    if (effects.hapticEvent) iOSHapticFeedback::Trigger(effects.hapticType);
}

}

const HitTypeOptions* HitEffects::EffectsOfStrength(HitStrengh strength)
{
    const HitOptions& options = KRN::config->hitOptions;
    switch (strength) {
    case HitStrengh::Weak:
        return &options.weakHit;
    case HitStrengh::Medium:
        return &options.mediumHit;
    case HitStrengh::Heavy:
        return &options.heavyHit;
    case HitStrengh::Crumple:
        return &options.crumpleHit;
    default:
        // Custom strengths count from Slap, which gives index 0. A value below Slap wraps round to
        // a huge index, fails the size check and yields null, as does one beyond the array.
        const auto custom = static_cast<size_t>(strength) - static_cast<size_t>(HitStrengh::Slap);
        return custom < options.hitArrayCustom.size() ? &options.hitArrayCustom[custom] : nullptr;
    }
}

const HitTypeOptions& HitEffects::EffectsOfStrength(const Hit& hit)
{
    const HitTypeOptions* common = hit.overrideHitEffects ? nullptr : EffectsOfStrength(hit.hitStrength);
    // A strength without common options falls back to the hit's own. The result may refer into the
    // hit, so it must not outlive it.
    return common ? *common : hit.hitEffects;
}

void HitEffects::ShowHit(ControlsScript& struck, const Hit& hit, std::span<const Vec3> location)
{
    const HitTypeOptions& effects = EffectsOfStrength(hit);
    ShowEffect(struck, hit, effects);
    ShowParticle(struck, hit, effects, location);
    MakeHeard(struck, effects, SoundOf(*struck.opControlsScript, effects));
    Shake(struck, effects);
}

void HitEffects::ShowBlock(ControlsScript& struck, const Hit& hit, std::span<const Vec3> location)
{
    const HitTypeOptions& effects = KRN::config->blockOptions.blockHitEffects;
    // A block always needs an anchor, so the right hand stands in when no part is set.
    const BodyPart part = effects.m_bodyPart == BodyPart::none ? BodyPart::rightHand : effects.m_bodyPart;
    if (SceneObject* anchor = struck.myHitBoxesScript->GetTransform(part))
        VFXManager::PlayVFX(AbilityVFXManager::Current().EffectOfHit(effects.m_vfxName, struck, true), *anchor,
                            struck.m_mirror, effects.m_posOffset, false, effects.killTime, false,
                            struck.opControlsScript->playerNum);
    ShowParticle(struck, hit, effects, location);
    // The version without the attacker is used, so a block sounds the same whatever the attacker's
    // stars.
    MakeHeard(struck, effects, SoundOf(effects));
    Shake(struck, effects);
}
