// A row of choices, of which one counts. Its layout says what a click on each does; whoever is told shows which one it
// is now.
#pragma once

#include "engine/scene/Component.h"

class PanelMenuSettingMultipleToggleObject : public Component
{
public:
    /// Of the children with a "mark", from 0 on.
    void SetActiveIndex(int idx);
};
