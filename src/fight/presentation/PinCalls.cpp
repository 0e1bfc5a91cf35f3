#include "fight/presentation/PinCalls.h"

#include "core/audio/AudioManager.h"
#include "fight/events/ArenaEvents.h"

void PinCalls::Begin() { AudioManager::Instance().PinAudio(true); }

void PinCalls::Count(int count)
{
    ArenaEvents::OnSetBigScreenCountEvent(count);
    AudioManager::Instance().PlayAudio(eAudioSource::ENVIRONMENT, "Pin_" + std::to_string(count));
}

void PinCalls::Break()
{
    ArenaEvents::OnSetBigScreenCountEvent(0);
    End();
    AudioManager::Instance().PlayAudio(eAudioSource::ENVIRONMENT, "Crowd Gasp");
}

void PinCalls::End() { AudioManager::Instance().PinAudio(false); }
