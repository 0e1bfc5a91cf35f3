/*
 * Sets a bar for the present and one for the projection, which never falls below it.
 */
#include "screens/squad/upgrades/GainBar.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

LISTED_COMPONENT(GainBar);

void GainBar::Describe(Fields& f) { MEMBERS(f, barNow, barThen); }

void GainBar::Show(float now, float then)
{
    barNow->SetValue(now);
    // With 0.6 now and 0.4 then, both bars stand at 0.6.
    barThen->SetValue(std::max(now, then));
}
