// Gifts by the game's developers. The remote variable "LOCAL_REWARD_PUSH" says which players get one, and until when.
// The gift appears in the player's inbox. The game manager owns this object.
//
//     1,0,1893456000,-1,7,2,-1,ALL,-1,-1,TIER1;TIER2,CURRENCY;Gold;;25,k_GIFT_TITLE,k_GIFT
//
// These are: the gift's number; its first and last time; the least and the greatest number of days since the player's
// first start; the lowest and the highest level; which players get it (ALL, or by whether they have paid); the least
// and the greatest sum that they have paid; the groups of countries; the goods; and the keys of two texts. A bound of
// -1 means that there is none. Each player gets each number only once.
#pragma once

class LocalRewardPush
{
public:
    /// Puts the present gift into the player's inbox if the player is to get it. Only the first call after the game's
    /// start has an effect.
    void CheckForRewardAvailability();

private:
    bool isCheckedInThisLaunch = false;
};
