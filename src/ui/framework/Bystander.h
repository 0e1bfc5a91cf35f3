// A wrestler who stands beside a page, as long as the window is wide enough for both.
#pragma once

#include "engine/scene/Component.h"

class Bystander : public Component
{
public:
    static constexpr float wideEnough = 1700.0f; // the least width of a window in which wrestlers stand at the sides

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnFrame() override;
};
