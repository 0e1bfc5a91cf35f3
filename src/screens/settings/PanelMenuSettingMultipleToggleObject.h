// A row of options, one of which is active. The layout says what a click on each of them does; the code that receives
// the click marks the active one.
#pragma once

#include "engine/scene/Component.h"

class PanelMenuSettingMultipleToggleObject : public Component
{
public:
    /// Marks an option. Only children with a "mark" are counted, from 0 on.
    void SetActiveIndex(int idx);
};
