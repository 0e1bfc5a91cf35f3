// The result of a season of alliances: the best alliances, and the player's own.
#pragma once

#include "backend/QV_GameScores.h"
#include "ui/framework/popups/PopUpBase.h"

class PanelMenuAllianceSeasonPodium;

class PanelPopupAllianceSeasonLeaderboard : public PopUpBase
{
public:
    Ref<PanelMenuAllianceSeasonPodium> objSeasonComplete;

    void Describe(Fields& f) override;
    void ShowPopup(const std::string& season, const QV_GameScores& board);
    /// Shows the result once after each season, to members on the home screen. It opens when the servers have answered.
    static void AttemptShowResult();
    /// Leads to the page of the alliance's events, which has the season's complete lists.
    void OnButton_Navigate();
};
