// Marks the object that shows the frame rate, with the style of its text.
#pragma once

#include "engine/base/Fields.h"
#include "engine/scene/Component.h"

class FPS : public Component
{
public:
    std::string style;

    void Describe(Fields& f) override { MEMBERS(f, style); }
};
