#include "fight/presentation/DrawnArrival.h"

#include "engine/scene/SceneObject.h"
#include "fight/camera/ViewKeeper.h"

#include <algorithm>
#include <utility>

void DrawnArrival::Draw(const PlayedPair& fighters, float seconds)
{
    // Metres: by how much the way in one frame may differ from that in the frame before, and a way too far to be led.
    // Seconds by which the drawn figure is late at least, and more for each metre that is left.
    constexpr float steady = 0.045f, far = 1.5f, lag = 0.12f, lagForMetre = 0.15f;
    std::array<Vec3, 2> leaps{}, starts{}; // metres in one frame, of place and of speed
    bool hasCut = ViewKeeper::IsCutting();
    for (size_t i = 0; i < fighters.size(); ++i) {
        Traveller& traveller = m_travellers[i];
        const SceneObject& figure = fighters[i].figure;
        const bool isNew = std::exchange(traveller.figure, &figure) != &figure;
        const Vec3 before = std::exchange(traveller.place, figure.Position()), way = traveller.place - before;
        hasCut |= isNew || glm::length(way) > far;
        // a fighter who suddenly walks or runs doesn't leap again in the next frame
        const Vec3 lastWay = std::exchange(traveller.lastWay, way);
        if (std::min(glm::distance(way, traveller.way), glm::distance(way, lastWay)) > steady) {
            leaps[i] = way - traveller.way;
            continue;
        }
        const Vec3 wayBefore = std::exchange(traveller.way, way), gained = way - wayBefore;
        if (glm::length(gained) > steady && glm::length(way) > glm::length(wayBefore)) starts[i] = gained;
    }
    const int holding = !!fighters[0].clip.touches + !!fighters[1].clip.touches;
    if (holding == 0) leaps.fill(Vec3(0.0f));                   // blows push fighters away on purpose
    if (holding == 2) leaps.fill((leaps[0] + leaps[1]) * 0.5f); // the two stay together
    for (size_t i = 0; i < fighters.size(); ++i) {
        Traveller& traveller = m_travellers[i];
        if (hasCut) traveller.offset = traveller.speed = traveller.way = Vec3(0.0f);
        if (!hasCut) traveller.offset -= leaps[i];
        // a body that goes for a hold gains its speed over some frames
        if (!hasCut && holding == 1 && seconds > 0.0f) traveller.speed -= starts[i] / seconds;
        traveller.offset = SmoothDamp(traveller.offset, Vec3(0.0f), traveller.speed,
                                      lag + lagForMetre * glm::length(traveller.offset), seconds);
        constexpr float least = 0.001f;
        SceneObject* hips = glm::length(traveller.offset) > least ? fighters[i].figure.FindDeep("Hips") : nullptr;
        if (hips) hips->SetPosition(hips->Position() + traveller.offset);
    }
}
