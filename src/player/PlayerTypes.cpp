#include "player/PlayerTypes.h"

#include "player/XpLevels.h"
#include "roster/master/SuperStarTags.h"

void RegisterPlayerTypes() { DataAsset::Register<PlayerXpLevel, SuperStarTags>(); }
