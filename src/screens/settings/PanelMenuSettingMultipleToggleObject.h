// A row of options, one of which is marked as active. The layout says what a click on an option does. The code that is
// called by the click also has to mark the option.
#pragma once

#include "engine/scene/Component.h"

class PanelMenuSettingMultipleToggleObject : public Component
{
public:
    /// Marks an option. Only children with a "mark" are counted, from 0 on.
    void SetActiveIndex(int idx);
};
