// A wrestler who stands beside a page or a popup, as long as the window is wide enough for both.
#pragma once

#include "engine/scene/Component.h"

class Bystander : public Component
{
public:
    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnFrame() override;
};
