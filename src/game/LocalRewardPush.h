// Gifts by the game's developers. The remote variable "LOCAL_REWARD_PUSH" says which players get one, and until when.
// The gift appears in the player's inbox. The game manager owns this object.
//
//     1,0,1893456000,-1,7,2,-1,ALL,-1,-1,TIER1;TIER2,CURRENCY;Gold;;25,k_GIFT_TITLE,k_GIFT
//
// These are: the gift's number, its first and last time, the days since the player's first start, the level, whether
// and how much the player has paid, the country, the goods and two texts. For days, levels and money, -1 means no
// bound. Each player gets each number only once.
#pragma once

class LocalRewardPush
{
public:
    /// Sends the gifts that are due. Only the first call after the game's start has an effect.
    void CheckForRewardAvailability();

private:
    bool isCheckedInThisLaunch = false;
};
