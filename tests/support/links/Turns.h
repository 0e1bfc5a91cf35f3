// Two games that play together, each in a process of its own, take turns: a frame of one, with all its background work,
// and then one of the other. Where their clocks go by their frames, too, a busy machine makes both slower, and changes
// nothing.
//
//     Turns turns(path, isHost);
//     turns.Expect([&] { return other && other->HasEnded(); });
//     other.emplace(path); // and from here on the host waits for him
//     UiPlayer::RunFrames(), turns.Pass();
#pragma once

#include <atomic>
#include <functional>
#include <string>

class Turns
{
public:
    /// Both name the same file. The first one makes it, and plays alone until it expects the other.
    Turns(const std::string& path, bool isFirst);
    ~Turns();
    Turns(const Turns&) = delete;
    Turns& operator=(const Turns&) = delete;

    /// Before the other one starts.
    void Expect(std::function<bool()> hasEnded);
    /// After each frame.
    void Pass();

private:
    struct Frames
    {
        std::atomic<int64_t> of[2];
    };
    Frames* m_frames;
    const bool m_isFirst;
    std::atomic<int64_t>&m_own, &m_others;
    std::function<bool()> m_hasOtherEnded;
};
