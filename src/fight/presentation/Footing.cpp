#include "fight/presentation/Footing.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

Footing::Footing(const SceneObject& figure)
{
    constexpr float standing = 0.22f, lifted = 0.34f; // height of the ankle
    for (const std::string side : {"L", "R"}) {
        SceneObject *thigh = figure.FindDeep("Thigh" + side), *shin = figure.FindDeep("Shin" + side),
                    *foot = figure.FindDeep("Foot" + side);
        if (!thigh || !shin || !foot) continue;
        const Vec3 place = foot->Position();
        const float share = (lifted - place.y + figure.Position().y) / (lifted - standing);
        if (share > 0.0f) legs.push_back({thigh, shin, foot, side, place, std::min(share, 1.0f)});
    }
}

void Footing::Stand() const
{
    for (const Leg& leg : legs)
        ReachFor(glm::mix(leg.foot->Position(), leg.place, leg.share), *leg.thigh, *leg.shin, *leg.foot);
}
