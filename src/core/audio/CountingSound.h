// Numbers that run up to what they have become rattle for as long as one of these lives. Whoever counts may be called
// away halfway, or go with his screen: then it falls silent, too.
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
