#include "core/audio/AudioManager.h"

AudioManager& AudioManager::Instance()
{
    static AudioManager& instance = *new AudioManager;
    return instance;
}
