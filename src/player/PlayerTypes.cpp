#include "player/PlayerTypes.h"

#include "player/XpLevels.h"

void RegisterPlayerTypes() { DataAsset::Register<PlayerXpLevel>(); }
