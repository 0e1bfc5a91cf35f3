// Lets a list scroll by itself, over and over. After the player has dragged the list, it rests for a while. Belongs to
// an object that contains the scroll view.
#pragma once

#include "engine/scene/Component.h"

class RollTableCredit : public Component
{
public:
    float speed = 70.0f; // how fast the list scrolls, in units of the layout per second

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnFrame() override;

private:
    float m_rest = 0.0f; // seconds until the list moves again
};
