// The season of alliance wars that runs, below their cards: what the alliance has earned in it, and its place.
#pragma once

#include "backend/QV_GameScores.h"
#include "screens/versus/PanelMenuVersusSeasonObject.h"

// At rest: prizes of the season, and the multiplier of the alliance's points.
class PanelMenuAllianceWarSeasonObject : public PanelMenuVersusSeasonObject
{
public:
    void Describe(Fields& f) override;
    /// Null while none runs.
    void EnableSeason(const std::shared_ptr<EventData>& season);
    void OnButton_Info();

protected:
    void LoadSeasonRank() override;

private:
    void AskForBoard(const std::string& board);

    std::optional<QV_GameScore> m_own; // as the servers have told it last
    int64_t m_askedAt = 0;             // in seconds since 1970
    bool m_hadResult = false;          // of the war, at that time
};
