#include "fight/presentation/Footing.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"

Footing::Footing(const SceneObject& figure)
{
    constexpr float lifted = 0.25f; // height of the ankle
    for (const std::string side : {"L", "R"}) {
        const Leg leg{.thigh = figure.FindDeep("Thigh" + side),
                      .shin = figure.FindDeep("Shin" + side),
                      .foot = figure.FindDeep("Foot" + side),
                      .side = side,
                      .place{}};
        if (!leg.thigh || !leg.shin || !leg.foot) continue;
        if (leg.foot->Position().y - figure.Position().y >= lifted) continue;
        legs.push_back(leg);
        legs.back().place = leg.foot->Position();
    }
}

void Footing::Stand() const
{
    for (const Leg& leg : legs) ReachFor(leg.place, *leg.thigh, *leg.shin, *leg.foot);
}
