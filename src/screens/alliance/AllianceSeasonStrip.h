// A season of alliances that runs, below the cards of what counts for it: what the player's alliance has earned in it,
// its place, and how far its next prize is. Events and wars have one each.
#pragma once

#include "backend/QV_GameScores.h"
#include "screens/versus/PanelMenuVersusSeasonObject.h"

class AllianceSeasonStrip : public PanelMenuVersusSeasonObject
{
public:
    void Describe(Fields& f) override;
    void OnButton_Prizes();

protected:
    /// Null while none runs.
    void ShowSeason(const std::shared_ptr<EventData>& season);
    /// Asks the servers how the alliance stands; the strip changes once they have answered.
    void AskStanding();
    void LoadSeasonRank() override;
    const std::shared_ptr<EventData>& Season() const { return m_season; }

private:
    /// The season and the alliance: what one has reached says nothing of the next.
    std::string Whose() const;
    /// As the servers have told it last. Null where they haven't yet, or know of no points.
    const QV_GameScore* Own() const;

    std::shared_ptr<EventData> m_season;
    std::optional<QV_GameScore> m_own;
    std::string m_whose; // that is
    Connection m_news;
};
