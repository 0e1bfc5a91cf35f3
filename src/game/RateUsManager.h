// Asks the player, at a quiet moment, to rate the game. The game manager owns it.
#pragma once

#include "items/QVAsyncTimer.h"

#include <string>

class RateUsManager
{
public:
    RateUsManager();

    void UpdateBackendVars();
    void CountFight();
    /// Not before he has fought enough, nor too soon after he wanted to be asked later, nor once he has answered.
    bool MayAsk() const;

    /// The question, if it is the moment and there is a place where he can do it.
    void AttemptShowPopup();
    void Rate();
    /// The player wants to be asked later; the last time that means never.
    void Later();
    bool IsLastTime() const { return rateLaterCounter >= rateLaterCount; }

    void Save() const;
    void Load();
    /// Another version of the game may ask again.
    static void DeletePrefs();

    std::string URL;
    int rateLaterCount = 5; // how often he may want to be asked later
    int rateLaterCounter = 0;
    int64_t timePeriodBetweenInSeconds = 60;
    int fightCountPerSession = 2; // before he is asked
    int fightCounterPerSession = 0;
    QVAsyncTimer rateUsTimer; // not before then

private:
    void SetUrl(const std::string& url);
};
