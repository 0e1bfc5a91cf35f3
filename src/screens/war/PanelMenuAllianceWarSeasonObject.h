// The season of alliance wars that runs, below their cards: what the alliance has earned in it, its place, and how far
// its next prize is.
#pragma once

#include "backend/QV_GameScores.h"
#include "screens/versus/PanelMenuVersusSeasonObject.h"

class PanelMenuAllianceWarSeasonObject : public PanelMenuVersusSeasonObject
{
public:
    void Describe(Fields& f) override;
    /// Null while none runs.
    void EnableSeason(const std::shared_ptr<EventData>& season);
    void OnButton_Prizes();
    void OnButton_Info();

protected:
    void LoadSeasonRank() override;

private:
    void ShowSeason();

    std::shared_ptr<EventData> m_season;
    std::optional<QV_GameScore> m_own; // as the servers have told it last
    int64_t m_askedAt = 0;             // in seconds since 1970
    bool m_hadResult = false;          // of the war, at that time
};
