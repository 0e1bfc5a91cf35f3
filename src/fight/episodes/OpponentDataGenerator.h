// Finds somebody for a story's fight whose opponent isn't known, or not any more.
#pragma once

#include "fight/episodes/OpponentData.h"
#include "items/kinds/eDifficulty.h"

namespace OpponentDataGenerator {

/// Of those with one star, the same one for each fight of that number. Nobody, where there is none of them.
OpponentData GetOpponentData(int fightIndex, eDifficulty difficulty);
eAiBalanceInfo GetBehaviour();

}
