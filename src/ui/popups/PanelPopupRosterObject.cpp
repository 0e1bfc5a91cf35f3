/*
 * Shows one roster entry in a row: its texts, its class colour on three widgets, and its power
 * both as a number and as a bar.
 */
#include "ui/popups/PanelPopupRosterObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ProgressBar.h"
#include "engine/ui/widgets/Sprite.h"
#include "ui/popups/PanelPopupRoster.h"

LISTED_COMPONENT(PanelPopupRosterObject);

void PanelPopupRosterObject::Describe(Fields& f)
{
    MEMBERS(f, spriteClass, labelName, labelNickname, labelClass, labelPower, barPower);
}

void PanelPopupRosterObject::ShowEntry(const RosterEntry& entry)
{
    spriteClass->SetColor(entry.classColor);
    labelName->SetText(entry.name);
    labelNickname->SetText(entry.nickname);
    labelClass->SetText(entry.className);
    labelClass->SetColor(entry.classColor);
    // The fraction becomes a whole number out of 100: a power of 0.756 is shown as 76. The bar
    // below takes the fraction itself.
    labelPower->SetText(Text::Format("{0:0}", entry.power * 100.0f));
    barPower->SetValue(entry.power, false);
    barPower->foreground->SetColor(entry.classColor);
}
