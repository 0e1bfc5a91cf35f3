// The weight of lifted fighters in the drawn picture. In the clips, every body goes up at one go, and is then carried
// about. Here, the first heave gets it only to the hip, where it hangs for a moment while the lifter's knees give way;
// then it goes up. The heavier it is for the lifter, the longer this takes. The fall begins when the fight has it.
#pragma once

#include "fight/presentation/ClipLayer.h"
#include "fight/presentation/Holds.h"

#include <array>

class DrawnLift
{
public:
    using Skeletons = std::array<std::shared_ptr<const Skeleton>, 2>;

    /// Draws both fighters at the moment of the lift that they have come to, and returns what they are drawn in. Call
    /// once a frame, before the two are brought in touch.
    PlayedPair Draw(const PlayedPair& played, const Skeletons& skeletons);

private:
    std::array<ClipLayer, 2> m_layers;
};
