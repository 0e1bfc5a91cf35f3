/*
 * Turns two contact events into effects: a step gives a sound, a fall gives dust and a sound. Both
 * handlers end in MakeHeard, which picks the audio source by whether the player is local.
 */
#include "fight/presentation/MatContact.h"

#include "core/audio/AudioManager.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "fight/effects/VFXManager.h"
#include "fight/engine/KRN.h"

void MatContact::Describe(Fields& f)
{
    SKIPPED(f, playerNum);
    MEMBERS(f, &MatContact::OnFootstep, &MatContact::OnBodyFall);
}

void MatContact::OnFootstep() { MakeHeard("Step"); }

void MatContact::OnBodyFall()
{
    constexpr float seconds = 1.5f;
    VFXManager::PlayVFX(eVFXName::FX_Ground_Impact_Normal, Object(), 1, Vec3(0.0f), false, seconds);
    MakeHeard("BodyFall");
}

void MatContact::MakeHeard(const char* sound) const
{
    // Only the sound depends on ShowsNow; the dust has no such check here.
    if (DeterminismMode::ShowsNow(sound, playerNum))
        AudioManager::Instance().PlayAudio(KRN::IsLocal(playerNum) ? eAudioSource::PLAYER : eAudioSource::ENEMY, sound);
}
