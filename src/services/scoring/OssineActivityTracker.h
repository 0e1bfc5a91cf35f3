// What a new player has done since the installation, as far as his offer score asks for it. Kept on the device.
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
    /// While the game sleeps, nobody plays.
    void OnPause(bool isPaused);

    void Fill(ScoringRequest& request) const;

private:
    struct Totals
    {
        std::vector<std::string> lootTypes; // each once
        double playSeconds = 0.0;           // without the running session
        double fightSeconds = 0.0;
        int matches = 0, wins = 0, payments = 0;

        void Describe(Fields& f);
    };
    void Save() const;
    double SessionSeconds() const;

    Totals m_totals;
    double m_sessionStart = 0.0; // by the clock that doesn't stop; below 0 while the game sleeps
};
