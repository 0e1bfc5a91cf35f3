#include "player/PlayerTypes.h"

#include "player/XpLevels.h"
#include "player/drills/ScenarioDB.h"
#include "roster/master/SuperStarTags.h"

void RegisterPlayerTypes() { DataAsset::Register<PlayerXpLevel, ScenarioDB, SuperStarTags>(); }
