#include "game/arena/CrowdMood.h"

#include "core/audio/AudioChance.h"
#include "core/audio/AudioMutes.h"
#include "core/audio/eAudioSource.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/render/models/Crowd.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "fight/combat/HealthManager.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/ArenaEvents.h"
#include "fight/moves/MoveInfo.h"
#include "fight/presentation/WaitingFighter.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float cheerVolume = 0.35f;
// strikes excite the crowd no further than this, so that a series of them can't excite more than a throw
constexpr float mostByBlows = 0.6f;
constexpr float secondsBetweenGasps = 1.5f;

/// Whether the crowd has reacted to this step already, because the step runs again or belongs to a replay.
bool IsSeenAgain()
{
    return DeterminismMode::IsResimulating() || (KRN::p1ControlsScript && KRN::p1ControlsScript->isReplaying);
}

CrowdMood::Voices Load(const std::string& name)
{
    return {Resources::Load<AudioClip>(name), Resources::Load<AudioClip>(name + "2"),
            Resources::Load<AudioClip>(name + "3")};
}

/// Returns how much the state of the fight excites the crowd: the less health one of the fighters has, the more.
float Tension()
{
    const ControlsScript *one = KRN::p1ControlsScript.Get(), *other = KRN::p2ControlsScript.Get();
    if (!one || !other || !one->m_healthManager || !other->m_healthManager) return 0.0f;
    const float least = std::min(one->m_healthManager->FactorHealth(), other->m_healthManager->FactorHealth());
    return 0.25f * (1.0f - std::clamp(least, 0.0f, 1.0f));
}

}

void CrowdMood::Describe(Fields& f)
{
    MEMBERS(f, calm, secondsToCalm, m_crowd, m_noise, m_voices);
    SKIPPED(f, m_fight, m_gestures, m_lastGasp, m_cheers, m_gasps);
}

void CrowdMood::OnCreated()
{
    m_crowd = Get<Crowd>();
    for (Ref<AudioSource>* source : {&m_noise, &m_voices}) {
        *source = Object().Add<AudioSource>();
        (*source)->SetOutput(AudioMutes::OutputOf(eAudioSource::CROWD));
    }
    m_voices->SetVolume(cheerVolume);
    m_cheers = Load("sounds/CrowdPop");
    m_gasps = Load("sounds/CrowdOoh");
    m_noise->SetClip(Resources::Load<AudioClip>("sounds/CrowdBed"));
    m_noise->SetLooping(true);
    UpdateNoise();
}

void CrowdMood::OnStarted()
{
    m_noise->Play();
    ListenToFight();
}

void CrowdMood::ListenToFight()
{
    m_fight = {KRN::OnHit.Connect([this](const HitBox*, const Ptr<MoveInfo>& move, auto&&) {
                   if (move && !IsSeenAgain()) ReactToBlow(*move);
               }),
               ControlsScript::OnSpecialMove.Connect([this](auto&&...) {
                   if (!IsSeenAgain()) Cheer(0.7f);
               }),
               ArenaEvents::OnGreatFallEvent.Connect([this](Vec3, float greatness) {
                   constexpr float pictures = 60.0f; // after a super
                   m_crowd->TakePictures(static_cast<int>(pictures * greatness));
               }),
               // the crowd only gets excited, since the cheer at the end of the match comes from elsewhere
               KRN::OnRoundEnds.Connect([this](auto&&...) { Excite(1.0f); })};
}

void CrowdMood::OnFrame()
{
    const float share = 1.0f - std::exp(-3.0f * Time::Delta() / secondsToCalm);
    m_crowd->excitement += (calm + Tension() - m_crowd->excitement) * share;
    UpdateNoise();
}

void CrowdMood::UpdateNoise() { m_noise->SetVolume(std::min(0.65f + 0.5f * m_crowd->excitement, 1.0f)); }

void CrowdMood::Excite(float strength) { m_crowd->excitement = std::max(m_crowd->excitement, strength); }

void CrowdMood::Cheer(float strength)
{
    Excite(strength);
    Shout(m_cheers, strength);
}

void CrowdMood::CheerForGesturesOf(WaitingFighter& fighter)
{
    constexpr float strength = 0.8f;
    if (auto* crowd = Scenes::FindComponent<CrowdMood>(true))
        crowd->m_gestures.Add(fighter.onGesture, crowd, [crowd] { crowd->Cheer(strength); });
}

/// Raises the crowd's excitement after a strike. The crowd gasps if a fighter was thrown, knocked down or sent reeling.
void CrowdMood::ReactToBlow(const MoveInfo& move)
{
    const bool isThrow = move.m_reversalType == eReversalResult::SUCCESS;
    if (isThrow) {
        Gasp(0.9f);
        return;
    }
    Excite(std::min(std::max(m_crowd->excitement, 0.25f) + 0.06f, mostByBlows));
    if (move.hits.empty()) return;
    const Hit& hit = *move.hits.front();
    if (hit.isComboEnder || hit.pushForce.y > 0.0f) Gasp(0.6f);
}

void CrowdMood::Gasp(float strength)
{
    Excite(strength);
    if (Time::Now() - m_lastGasp < static_cast<double>(secondsBetweenGasps)) return;
    m_lastGasp = Time::Now();
    Shout(m_gasps, 1.5f * strength); // louder than cheers, since the recordings of gasps are softer
}

void CrowdMood::Shout(const Voices& voices, float volume)
{
    m_voices->PlayOnce(voices[static_cast<size_t>(AudioChance::Pick(static_cast<int>(voices.size())))], volume);
}
