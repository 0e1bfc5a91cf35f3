// Draws a line around everything that its camera sees, at the best graphics level.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

class OutlinePostProcess : public Component
{
public:
    Color color{0.0f, 0.0f, 0.0f, 1.0f};

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    void ApplyQuality();

    Connection m_listening;
};
