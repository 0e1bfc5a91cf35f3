// Lets two games in two processes take turns: a frame of one, with all its background work, and then a frame of the
// other. If their clocks follow their frames, too, a busy machine makes both slower but changes nothing else.
//
//     Turns turns(path, isHost);
//     turns.Expect([&] { return other && other->HasEnded(); });
//     other.emplace(path); // from here on, the host waits for the other game
//     UiPlayer::RunFrames(), turns.Pass();
#pragma once

#include <atomic>
#include <functional>
#include <string>

class Turns
{
public:
    /// Both games name the same file. The game with `isFirst` creates it, and runs alone until it calls Expect.
    Turns(const std::string& path, bool isFirst);
    ~Turns();
    Turns(const Turns&) = delete;
    Turns& operator=(const Turns&) = delete;

    /// From now on, both games take turns, until `hasEnded` says that the other game has ended. Must be called before
    /// the other game starts.
    void Expect(std::function<bool()> hasEnded);
    /// Lets the other game run its frame, and waits for this game's next turn. Must be called after each frame.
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
