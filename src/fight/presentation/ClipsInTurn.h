// Draws two fighters who do the same again and again in another way each time. The clips for this have the names of the
// fight's clips, with the number of the turn.
#pragma once

#include "fight/presentation/ClipLayer.h"
#include "fight/presentation/Holds.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

class ControlsScript;

class ClipsInTurn
{
public:
    using Fighters = std::array<const ControlsScript*, 2>;

    /// The folder of the clips in content/animations.
    explicit ClipsInTurn(std::string folder) : m_folder(std::move(folder)) {}
    /// Finds the joints of both figures, and reads the clips, so that no later frame waits for them.
    void BelongTo(const PlayedPair& played, const Fighters& fighters);
    /// Lets the last poses that were drawn in turn fade away, since the next frame may begin with others.
    void Change() { m_left = 1.0f; }
    /// Draws both fighters in their clips for this turn, or as the fight has them if there is none. Returns the clips
    /// in which they are drawn. Call once a frame.
    PlayedPair Draw(const PlayedPair& played, std::optional<int> turn, float seconds);

private:
    std::shared_ptr<Clip> ClipFor(const PlayedClip& played, int turn) const;

    std::string m_folder;
    std::array<ClipLayer, 2> m_layers;
    std::vector<std::shared_ptr<Clip>> m_clips;
    float m_left = 0.0f; // share of the poses before the last change that is still seen
};
