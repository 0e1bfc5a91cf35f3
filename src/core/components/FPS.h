// Marks the object that shows the frame rate, with the style of its text.
// At rest: a layout that uses this component; developers see the time of a frame with F2.
#pragma once

#include "engine/base/Fields.h"
#include "engine/scene/Component.h"

class FPS : public Component
{
public:
    std::string style;

    void Describe(Fields& f) override { MEMBERS(f, style); }
};
