#include "ui/shared/cards/Duelist.h"

#include "engine/scene/ListedComponent.h"
#include "ui/shared/LivingGuest.h"

LISTED_COMPONENT(Duelist);

void Duelist::RefreshSquad(const CharacterDetails* details)
{
    PanelMenuSquadObject::RefreshSquad(details);
    if (details) LivingGuest::Of(*this).Show(*details);
}
