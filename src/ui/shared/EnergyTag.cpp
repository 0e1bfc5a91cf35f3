#include "ui/shared/EnergyTag.h"

#include "engine/scene/ListedComponent.h"

LISTED_COMPONENT(EnergyTag);
