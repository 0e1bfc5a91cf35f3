// Stars that fly apart from the middle of the object, to celebrate something.
#pragma once

#include "engine/scene/SceneObject.h"

#include <vector>

class Sprite;

class StarBurst : public Component
{
public:
    float reach = 420.0f; // units that the farthest star flies

    void Describe(Fields& f) override;
    void Play();

private:
    std::vector<Ref<Sprite>> m_stars;
};
