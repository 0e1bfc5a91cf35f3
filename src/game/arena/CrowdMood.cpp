#include "game/arena/CrowdMood.h"

#include "core/audio/AudioMutes.h"
#include "core/audio/eAudioSource.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/render/models/Crowd.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"

#include <algorithm>
#include <cmath>

void CrowdMood::Describe(Fields& f)
{
    MEMBERS(f, calm, secondsToCalm, m_crowd, m_noise);
    SKIPPED(f, m_fight);
}

void CrowdMood::OnCreated()
{
    m_crowd = Get<Crowd>();
    m_noise = Object().Add<AudioSource>();
    m_noise->SetOutput(AudioMutes::OutputOf(eAudioSource::CROWD));
    m_noise->SetClip(Resources::Load<AudioClip>("sounds/CrowdBed"));
    m_noise->SetLooping(true);
    m_noise->SetVolume(0.35f);
}

void CrowdMood::OnStarted()
{
    m_noise->Play();
    FollowFight();
}

void CrowdMood::FollowFight()
{
    const auto feel = [this](float strength, bool isLoud) {
        if (DeterminismMode::IsResimulating()) return;
        isLoud ? Cheer(strength) : Excite(strength);
    };
    m_fight = {KRN::OnHit.Connect([=](auto&&...) { feel(0.35f, false); }),
               ControlsScript::OnSpecialMove.Connect([=](auto&&...) { feel(0.7f, true); }),
               KRN::OnRoundEnds.Connect([=](auto&&...) { feel(1.0f, true); })};
}

void CrowdMood::OnFrame()
{
    float share = 1.0f - std::exp(-3.0f * Time::Delta() / secondsToCalm);
    m_crowd->excitement += (calm - m_crowd->excitement) * share;
}

void CrowdMood::Excite(float strength) { m_crowd->excitement = std::max(m_crowd->excitement, strength); }

void CrowdMood::Cheer(float strength)
{
    Excite(strength);
    m_noise->PlayOnce(Resources::Load<AudioClip>("sounds/CrowdPop"), strength);
}
