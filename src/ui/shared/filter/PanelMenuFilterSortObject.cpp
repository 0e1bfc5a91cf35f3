/*
 * Shows one order of the list as a button and passes presses on to the panel. The button decides
 * nothing itself: FilterSort changes the map and calls ToggleSort with the result.
 */
#include "ui/shared/filter/PanelMenuFilterSortObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Sprite.h"
#include "engine/ui/widgets/TextKey.h"
#include "ui/shared/filter/PanelMenuFilterObject.h"

LISTED_COMPONENT(PanelMenuFilterSortObject);

void PanelMenuFilterSortObject::Describe(Fields& f)
{
    MEMBERS(f, labelSort, spriteSort, spriteBorder, &PanelMenuFilterSortObject::OnButton_Select);
    SKIPPED(f, _sort, filter);
}

void PanelMenuFilterSortObject::InitSort(PanelMenuFilterObject& panel, eFilterSort kind, const std::string& key)
{
    filter = &panel;
    _sort = kind;
    labelSort->Object().GetOrAdd<TextKey>().SetKey(key);
}

void PanelMenuFilterSortObject::ToggleSort(FilterSortInfo info)
{
    // The arrow is turned upside down when the lowest value comes first.
    spriteSort->Object().SetLocalRotation(FromEuler({0.0f, 0.0f, info.Direction == 1 ? 0.0f : 180.0f}));
    spriteBorder->SetGradient(info.Active);
    Get<Widget>()->SetAlpha(info.Active ? 1.0f : 0.5f);
}

void PanelMenuFilterSortObject::OnButton_Select()
{
    // Until InitSort has set the panel, a press does nothing.
    if (filter) filter->FilterSort(*this, _sort);
}
