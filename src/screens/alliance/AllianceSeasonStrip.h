// Shows the running season of alliances below the cards of its events: the points of the player's alliance, its rank,
// and the way to the next prize. Events and wars have a season each.
#pragma once

#include "backend/QV_GameScores.h"
#include "screens/versus/PanelMenuVersusSeasonObject.h"

class AllianceSeasonStrip : public PanelMenuVersusSeasonObject
{
public:
    void Describe(Fields& f) override;
    void OnButton_Prizes();

protected:
    /// Shows the season, which is null if none is running.
    void ShowSeason(const std::shared_ptr<EventData>& season);
    /// Asks the servers for the alliance's rank and points. The strip is updated when they answer.
    void AskStanding();
    void LoadSeasonRank() override;
    const std::shared_ptr<EventData>& Season() const { return m_season; }

private:
    /// Returns a text that identifies the season and the alliance, so that results of another season aren't shown.
    std::string StandingKey() const;
    /// The alliance's last known result in the season. Null if the servers haven't answered, or if the alliance has no
    /// points.
    const QV_GameScore* OwnResult() const;

    std::shared_ptr<EventData> m_season;
    std::optional<QV_GameScore> m_own;
    std::string m_standingKey; // the season and the alliance to which the result in m_own belongs
    Connection m_news;
};
