// The champion's belt beside a map, while it does something for the player there.
#pragma once

#include "engine/scene/SceneObject.h"

class CountdownLabel;
enum class eGameMode : int;

class PanelMenuNodeSelectBeltObject : public Component
{
public:
    Ref<CountdownLabel> labelTimer;

    void Describe(Fields& f) override;
    /// Hidden where the mode has none that runs.
    void InitBelt(eGameMode mode);
    void OnButton_Info();

private:
    eGameMode m_mode{};
};
