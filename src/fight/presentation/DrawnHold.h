// How submissions and pins grow. The fight plays the same pull, or the same count, until one of the two wins. Here, the
// second pull goes farther than the first, and each count finds the pinned fighter more awake (the clips in
// content/animations/pulls).
#pragma once

#include "fight/presentation/ClipsInTurn.h"

class DrawnHold
{
public:
    /// Draws both fighters while one of them holds or pins the other, and returns the clips in which they are drawn.
    /// Call once a frame, before everything that brings the fighters in touch.
    PlayedPair Draw(const PlayedPair& played, const ClipsInTurn::Fighters& fighters, float seconds);

private:
    ClipsInTurn m_clips{"pulls"};
    const Clip* m_loop = nullptr; // what the fight repeats; null while nobody is held or pinned
    float m_place = 0.0f;         // position in it, from 0 to 1
    int m_passed = 0;             // how often it has ended
};
