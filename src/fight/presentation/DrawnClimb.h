// How the fight on a ladder is drawn. The fight plays the same pull at the climber's boot, and the same kick, until one
// of the two wins. Here, the climber answers in another way each time (the clips in content/animations/rungs), the
// opponent comes a rung higher, and the ladder rocks more and more.
#pragma once

#include "fight/presentation/ClipsInTurn.h"

class MoveInfo;
class SceneObject;

class DrawnClimb
{
public:
    /// Draws both fighters while one of them is on the ladder, and returns the clips in which they are drawn. Call once
    /// a frame, before everything that brings the fighters in touch.
    PlayedPair Draw(const PlayedPair& played, const ClipsInTurn::Fighters& fighters, float seconds);
    /// Rocks the ladder, and the climber with it. Call after Draw.
    void Rock(SceneObject& ladder, const PlayedPair& played, float seconds);
    /// Hangs the prize just beyond the reach of whoever sets up the ladder, so that tall climbers don't touch it yet,
    /// and small ones nearly do.
    void Hang(SceneObject& prize, const PlayedPair& played, float seconds);
    /// How often the climber has kicked since the climb; nothing while nobody fights on the ladder.
    std::optional<int> Kicks() const { return m_move ? std::optional(m_kicks) : std::nullopt; }

private:
    void Begin(const MoveInfo* move);

    ClipsInTurn m_clips{"rungs"};
    const MoveInfo* m_move = nullptr; // what the climber does now; null while nobody fights on the ladder
    bool m_isKicking = false;
    size_t m_climber = 0; // who is on the ladder, or was there last
    int m_first = 0;      // the first answer in this climb: 0 or 1, in turn
    int m_kicks = 0;      // how often the climber has kicked since the climb
    float m_width = 0.0f; // how far the ladder rocks to each side, in degrees
    float m_phase = 0.0f; // its position in this movement, in radians
    float m_raised = 0.0f, m_raisedTo = 0.0f, m_raisingSpeed = 0.0f; // metres from the prize's usual place, upwards
};
