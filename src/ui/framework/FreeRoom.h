// People in the free room below a short list. They leave as soon as the list is so long that it would cover them.
#pragma once

#include "engine/scene/SceneObject.h"

class ScrollView;

class FreeRoom : public Component
{
public:
    Ref<ScrollView> list;

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnFrame() override;
};
