// Lets the tile of a reward fall into its place with a thump. A light flares up behind it, and its number counts up.
#pragma once

#include "engine/scene/SceneObject.h"

class PanelMenuItemObject;
class Widget;

class RewardLanding : public Component
{
public:
    /// How long after one reward the next one may land.
    static constexpr float seconds = 0.36f;

    /// `flare`: the light, which several tiles may share.
    static void Begin(PanelMenuItemObject& tile, Widget& flare);
    /// Shows the tile at once as it will be after its landing.
    static void Finish(PanelMenuItemObject& tile);

    void Describe(Fields& f) override;

private:
    Routine Land(Ref<Widget> flare);
    void ShowNumber(float share);

    int m_number = 0; // 0: the tile shows no plain number
};
