// Plays the rattle of a number that counts up, for as long as this object exists. The sound also ends if the routine
// that counts is stopped, or its screen closes.
//
//     const CountingSound sound;
//     for (float passed = 0.0f; passed < seconds; passed += Time::Delta()) {
//         ShowPart(passed / seconds);
//         co_await NextFrame();
//     }
#pragma once

class CountingSound
{
public:
    CountingSound();
    ~CountingSound();
    CountingSound(const CountingSound&) = delete;
    CountingSound& operator=(const CountingSound&) = delete;
};
