/*
 * Turns presses and typed names into calls of the panel's FilterType, which updates the filter map
 * and answers with ToggleFilter. Buttons from the layout find their panel among their parents,
 * while those made for loot cases get it from InitType.
 */
#include "ui/shared/filter/PanelMenuFilterTypeObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Sprite.h"
#include "engine/ui/widgets/TextInput.h"
#include "engine/ui/widgets/TextKey.h"
#include "ui/shared/filter/PanelMenuFilterObject.h"

LISTED_COMPONENT(PanelMenuFilterTypeObject);

void PanelMenuFilterTypeObject::Describe(Fields& f)
{
    MEMBERS(f, type, typeIndex, spriteFilter, spriteBorder, labelFilter, inputName,
            &PanelMenuFilterTypeObject::OnButton_Select, &PanelMenuFilterTypeObject::OnSearchName);
    SKIPPED(f, filter);
}

void PanelMenuFilterTypeObject::OnCreated() { filter = Object().GetInParents<PanelMenuFilterObject>(); }

void PanelMenuFilterTypeObject::InitType(PanelMenuFilterObject& panel, int index, const std::string& key)
{
    filter = &panel;
    type = eFilterType::TIER; // in the list of loot cases, TIER stands for the collection to which a case belongs
    typeIndex = index;
    labelFilter->Object().GetOrAdd<TextKey>().SetKey(key);
}

void PanelMenuFilterTypeObject::ToggleFilter(bool on)
{
    if (spriteFilter) spriteFilter->SetGradient(on);
    spriteBorder->SetGradient(on);
    Get<Widget>()->SetAlpha(on ? 1.0f : 0.5f);
    // Resetting the filters thus also empties the search field.
    if (!on && inputName) inputName->SetValue("", false);
}

void PanelMenuFilterTypeObject::OnButton_Select()
{
    if (filter) filter->FilterType(*this, type, typeIndex);
}

void PanelMenuFilterTypeObject::OnSearchName()
{
    if (!filter || !inputName) return;
    const std::string& typed = inputName->Value();
    const size_t begin = typed.find_first_not_of(" \t");
    // Leading blanks are cut off, so "  ab" becomes "ab". Blanks alone become an empty text, which
    // switches the search off.
    inputName->SetValue(begin == std::string::npos ? "" : typed.substr(begin), false);
    // Must be set before the call, because FilterType looks at the panel's inputName to decide
    // whether the search is on.
    filter->inputName = inputName->Value();
    filter->FilterType(*this, type, typeIndex);
}
