// Finds a substitute for an opponent of a story's fight who doesn't exist, or not any more.
#pragma once

#include "fight/episodes/OpponentData.h"
#include "items/kinds/eDifficulty.h"

namespace OpponentDataGenerator {

/// An opponent with one star, always the same one for this index. Its name is None if there is none.
OpponentData GetOpponentData(int fightIndex, eDifficulty difficulty);
eAiBalanceInfo GetBehaviour();

}
