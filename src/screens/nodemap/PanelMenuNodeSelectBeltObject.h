// The champion's belt beside a map, shown while it gives the player a bonus there.
#pragma once

#include "engine/scene/SceneObject.h"

class CountdownLabel;
enum class eGameMode : int;

class PanelMenuNodeSelectBeltObject : public Component
{
public:
    Ref<CountdownLabel> labelTimer;

    void Describe(Fields& f) override;
    /// Shows the mode's belt. Hides the object if the mode has no active belt.
    void InitBelt(eGameMode mode);
    void OnButton_Info();

private:
    eGameMode m_mode{};
};
