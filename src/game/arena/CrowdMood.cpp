#include "game/arena/CrowdMood.h"

#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/render/Crowd.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"

#include <algorithm>
#include <cmath>

void CrowdMood::Describe(Fields& f) { MEMBERS(f, calm, secondsToCalm, m_crowd, m_noise); }

void CrowdMood::OnCreated()
{
    m_crowd = Get<Crowd>();
    m_noise = Object().Add<AudioSource>();
    m_noise->SetClip(Resources::Load<AudioClip>("sounds/CrowdBed"));
    m_noise->SetLooping(true);
    m_noise->SetVolume(0.35f);
}

void CrowdMood::OnStarted() { m_noise->Play(); }

void CrowdMood::OnFrame()
{
    float share = 1.0f - std::exp(-3.0f * Time::Delta() / secondsToCalm);
    m_crowd->excitement += (calm - m_crowd->excitement) * share;
}

void CrowdMood::Cheer(float strength)
{
    m_crowd->excitement = std::max(m_crowd->excitement, strength);
    m_noise->PlayOnce(Resources::Load<AudioClip>("sounds/CrowdPop"), strength);
}
