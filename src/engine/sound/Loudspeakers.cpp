/*
 * Opens the system's default output through SDL and passes its requests for samples on to the mix.
 * If a step fails, m_device stays 0 and ArePlaying returns false.
 */
#include "engine/sound/Loudspeakers.h"

#include <SDL.h>

constexpr int earCount = 2;

Loudspeakers::Loudspeakers(Mix mix, Search search) : m_mix(std::move(mix))
{
    if (SDL_AudioInit(nullptr) != 0) return;
    if (search == Search::Listed && SDL_GetNumAudioDevices(0) == 0) return;
    SDL_AudioSpec wanted{};
    wanted.freq = samplesPerSecond;
    wanted.format = AUDIO_S16SYS;
    wanted.channels = earCount;
    wanted.samples = 1024;
    wanted.userdata = this;
    wanted.callback = [](void* self, uint8_t* samples, int size) {
        // SDL gives the size in bytes: 4096 bytes are 1024 samples for each ear.
        static_cast<Loudspeakers*>(self)->m_mix(reinterpret_cast<int16_t*>(samples),
                                                size / static_cast<int>(earCount * sizeof(int16_t)));
    };
    // As no other format is accepted here, SDL converts if the speakers need one.
    m_device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (m_device) SDL_PauseAudioDevice(m_device, 0);
}

Loudspeakers::~Loudspeakers()
{
    if (m_device) SDL_CloseAudioDevice(m_device);
    SDL_AudioQuit(); // also disconnects from the sound server, which may have restarted before the next use
}

bool Loudspeakers::ArePlaying() const { return m_device && SDL_GetAudioDeviceStatus(m_device) == SDL_AUDIO_PLAYING; }
