// Keys and buttons from left to right: to be pressed together, or as alternatives.
#pragma once

#include "engine/scene/SceneObject.h"

class KeyCap;
struct ButtonFace;

class KeyRow : public Component
{
public:
    // the width into which the row of keys must fit, since the letters on the keys of some languages are wide; 0:
    // unlimited
    float room = 0.0f;

    void Show(const std::vector<ButtonFace>& faces);
    void Describe(Fields& f) override;

private:
    std::vector<Ref<KeyCap>> m_caps;
};
