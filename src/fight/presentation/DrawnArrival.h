// Between two parts of a special, the fight may put both fighters a little aside. The drawn ones are led there within
// some frames, unless the camera cuts to another view meanwhile.
#pragma once

#include "fight/presentation/Holds.h"

class DrawnArrival
{
public:
    /// Call once a frame, before the two fighters are bent to fit each other.
    void Draw(const PlayedPair& fighters, float seconds);

private:
    struct Traveller
    {
        const SceneObject* figure = nullptr;
        Vec3 place{0.0f}; // where the fight has the figure
        // how the figure moves in a frame when it doesn't leap, and how it has moved in the last one
        Vec3 way{0.0f}, lastWay{0.0f};
        Vec3 offset{0.0f}, speed{0.0f}; // metres from there to where the figure is drawn, and the speed of this
    };
    std::array<Traveller, 2> m_travellers;
};
