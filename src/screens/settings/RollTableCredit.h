// Makes a list roll by itself, over and over. Whoever drags it reads at his own pace for a while. Sits around its scroll.
#pragma once

#include "engine/scene/Component.h"

class RollTableCredit : public Component
{
public:
    float speed = 70.0f; // units a second

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnFrame() override;

private:
    float m_rest = 0.0f; // seconds until it goes on
};
