/*
 * Counts how often the attacker's looping clip has started over, and has both fighters drawn by
 * that count.
 */
#include "fight/presentation/DrawnHold.h"

#include <algorithm>
#include <utility>

PlayedPair DrawnHold::Draw(const PlayedPair& played, const ClipsInTurn::Fighters& fighters, float seconds)
{
    m_clips.BelongTo(played, fighters);
    const auto holder = std::ranges::find_if(
        played, [](const PlayedClip& fighter) { return fighter.IsAttacker() && fighter.clip.IsLooping(); });
    const Clip* loop = holder == played.end() ? nullptr : &holder->clip;
    const float place = loop ? holder->place : 0.0f;
    const Clip* before = std::exchange(m_loop, loop);
    // A place that falls within the same clip means another round: 0.95, then 0.05, takes m_passed
    // from 0 to 1.
    const bool hasEnded = before == loop && place < m_place;
    if (before && (before != loop || hasEnded)) m_clips.Change();
    m_place = place;
    m_passed = before != loop ? 0 : m_passed + hasEnded;
    return m_clips.Draw(played, loop ? std::optional(m_passed) : std::nullopt, seconds);
}
