/*
 * Shows or hides the widget by comparing its top with the lower end of the list.
 */
#include "ui/framework/FreeRoom.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/Widget.h"

LISTED_COMPONENT(FreeRoom);

void FreeRoom::Describe(Fields& f) { MEMBERS(f, list); }

void FreeRoom::OnActivated() { OnFrame(); }

void FreeRoom::OnFrame()
{
    auto& widget = *Get<Widget>();
    const float top = widget.WorldCorners()[1].y;
    // Converted to world coordinates to match the corners. Since y grows upwards, an end at or
    // above the top leaves the widget visible.
    const float end = list->Object().ToWorld({0.0f, list->Bounds().y, 0.0f}).y;
    widget.SetAlpha(end >= top ? 1.0f : 0.0f);
}
