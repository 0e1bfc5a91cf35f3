/*
 * Flies a banner with the name of the new phase in from one side, lets it rest in the middle, and
 * sends it out at the other. OnPhaseChangeAnimationStart() sets the text and starts Fly(), which
 * waits for each movement before the next. The object's active state marks the whole flight, and
 * IsPlaying() reads it.
 */
#include "screens/versus/VexholdPhaseChangeAnimator.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/versus/VexholdProgressionData.h"
#include "ui/shared/effects/StarBurst.h"

LISTED_COMPONENT(VexholdPhaseChangeAnimator);

void VexholdPhaseChangeAnimator::Describe(Fields& f)
{
    MEMBERS(f, labelPhaseHeader, phaseChangeParticles);
    SKIPPED(f, OnPhaseChangeAnimationComplete);
}

void VexholdPhaseChangeAnimator::OnPhaseChangeAnimationStart(eVexholdPhases phase)
{
    labelPhaseHeader->SetText(Texts::Get("k_VH_PHASE_" + Text::ToUpper(EnumText(phase))));
    Object().SetActive(true);
    StartRoutine(Fly());
}

Routine VexholdPhaseChangeAnimator::Fly()
{
    // The banner is up for 0.35 + 1.5 + 0.35 = 2.2 seconds.
    constexpr float away = 2400.0f, flight = 0.35f, rest = 1.5f;
    Object().SetLocalPosition({-away, 0.0f, 0.0f});
    TweenPosition::Begin(Object(), flight, {}, {.ease = Ease::InOut});
    co_await Seconds(flight);
    phaseChangeParticles->Play();
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Badge_Unlock");
    co_await Seconds(rest);
    TweenPosition::Begin(Object(), flight, {away, 0.0f, 0.0f}, {.ease = Ease::InOut});
    co_await Seconds(flight);
    // Switched off before the callback, so that IsPlaying() is already false when the callback
    // runs.
    Object().SetActive(false);
    if (OnPhaseChangeAnimationComplete) OnPhaseChangeAnimationComplete();
}
