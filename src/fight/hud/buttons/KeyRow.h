// Keys and buttons from left to right, as they are pressed: together, or one as good as the other.
#pragma once

#include "engine/scene/SceneObject.h"

class KeyCap;
struct ButtonFace;

class KeyRow : public Component
{
public:
    float room = 0.0f; // in which they become as narrow as they must, since some keyboards have wide letters; 0: any

    void Show(const std::vector<ButtonFace>& faces);
    void Describe(Fields& f) override;

private:
    std::vector<Ref<KeyCap>> m_caps;
};
