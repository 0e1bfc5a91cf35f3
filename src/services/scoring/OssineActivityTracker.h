// What a new player has done since the installation. From this, a service computes how likely the player is to buy a
// starter pack. Stored on the device.
#pragma once

#include <string>
#include <vector>

class Fields;
struct ScoringRequest;

class OssineActivityTracker
{
public:
    OssineActivityTracker();

    void OnLootcaseOpened(const std::string& type);
    void OnMatchEnded(double seconds, bool isWon);
    void OnVirtualCurrencyEvent();
    /// Called when a pause of the game begins or ends, since that time doesn't count as played.
    void OnPause(bool isPaused);

    void Fill(ScoringRequest& request) const;

private:
    struct Totals
    {
        std::vector<std::string> lootTypes; // types of loot cases that the player has opened; each is listed once
        double playSeconds = 0.0;           // how long the player has played before the current session, in seconds
        double fightSeconds = 0.0;
        int matches = 0, wins = 0, payments = 0;

        void Describe(Fields& f);
    };
    void Save() const;
    double SessionSeconds() const;

    Totals m_totals;
    // when the current session began, in seconds of the clock that never stops; below 0 while the game is paused
    double m_sessionStart = 0.0;
};
