/*
 * Words the price as the number on the first label found among the children, if any, followed by
 * the energy text.
 */
#include "ui/shared/EnergyTag.h"

#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"

LISTED_COMPONENT(EnergyTag);

std::string EnergyTag::Text() const
{
    const Label* amount = Object().GetInChildren<Label>();
    return (amount ? amount->Text() + " " : "") + Texts::Get("k_ITEM_ENERGY_REFILL");
}
