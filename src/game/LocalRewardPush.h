// A gift from the game's makers, now and then: for whom and until when is said by the remote variable
// "LOCAL_REWARD_PUSH". It lies in his inbox. The game manager owns it.
//
//     1,0,1893456000,-1,7,2,-1,ALL,-1,-1,TIER1;TIER2,CURRENCY;Gold;;25,k_GIFT_TITLE,k_GIFT
//
// That is its number, from when to when, the days since his first start, his level, whether he has paid and how much,
// his country, the goods and two texts. Of days, levels and money, a bound of -1 is none. Each number comes to him
// once.
#pragma once

class LocalRewardPush
{
public:
    /// The first call since the game has started counts.
    void CheckForRewardAvailability();

private:
    bool isCheckedInThisLaunch = false;
};
