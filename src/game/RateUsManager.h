// Asks the player, at a suitable moment, to rate the game. The game manager owns it.
#pragma once

#include "items/QVAsyncTimer.h"

#include <string>

class RateUsManager
{
public:
    RateUsManager();

    void UpdateBackendVars();
    void CountFight();
    /// Whether the question may be asked: not before the player has fought enough, not for a while after "later", and
    /// never again after an answer.
    bool MayAsk() const;

    /// Asks the question if the moment is right and the game has a page for ratings.
    void AttemptShowPopup();
    void OpenStorePage();
    /// Postpones the question, as the player has wished. After the last allowed time, it isn't asked again.
    void PostponeQuestion();
    bool IsLastTime() const { return rateLaterCounter >= rateLaterCount; }

    void Save() const;
    void Load();
    /// Called when the game was updated: forgets the player's answer, so that the question may be asked again.
    static void DeletePrefs();

    std::string URL;
    int rateLaterCount = 5; // how often the player can postpone the question
    int rateLaterCounter = 0;
    int64_t timePeriodBetweenInSeconds = 60;
    int fightCountPerSession = 2; // number of fights before the player is asked for the first time
    int fightCounterPerSession = 0;
    QVAsyncTimer rateUsTimer; // the earliest time for the next question

private:
    void SetUrl(const std::string& url);
};
