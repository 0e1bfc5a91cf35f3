/*
 * Shows a living guest beside the usual squad card, and scales one side's cards to fit the window.
 */
#include "ui/shared/cards/Duelist.h"

#include "engine/scene/ListedComponent.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/widgets/Grid.h"
#include "ui/shared/LivingGuest.h"

#include <algorithm>

LISTED_COMPONENT(Duelist);

void Duelist::RefreshSquad(const CharacterDetails* details)
{
    PanelMenuSquadObject::RefreshSquad(details);
    if (details) LivingGuest::GuestBeside(*this).Show(*details);
}

void Duelist::FitSide(Grid& side, size_t count)
{
    constexpr float part = 0.48f; // of the window's width
    const float cards = side.cellWidth * static_cast<float>(std::max<size_t>(count, 1));
    // With a width of 1600 there is room for 768: three cards of 300 shrink to about 0.85, two
    // stay at 1.
    side.Object().SetLocalScale(Vec3(std::min(UiRoot::Width() * part / cards, 1.0f)));
    side.Reposition();
}
