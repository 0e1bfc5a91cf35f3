// The system's loudspeakers, which play the game's mix. The player can move it to other speakers in the desktop's
// settings while it plays. Internal to the sound system.
#pragma once

#include <cstdint>
#include <functional>

class Loudspeakers
{
public:
    static constexpr int samplesPerSecond = 48000;
    /// Fills in `count` samples for each ear, alternately. Called on a thread of the system.
    using Mix = std::function<void(int16_t* samples, int count)>;

    enum class Search
    {
        All,
        Listed // only speakers that the system lists; when others are tried, the system may print a complaint each time
    };
    /// Looks for speakers, which takes a moment, so it should be called in the background. Only one object may exist at
    /// a time.
    Loudspeakers(Mix mix, Search search);
    ~Loudspeakers();
    Loudspeakers(const Loudspeakers&) = delete;
    Loudspeakers& operator=(const Loudspeakers&) = delete;

    /// False if there are no loudspeakers, or if they have gone.
    bool ArePlaying() const;

private:
    const Mix m_mix;
    unsigned m_device = 0;
};
