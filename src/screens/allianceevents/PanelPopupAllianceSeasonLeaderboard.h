// A season of alliances is over: who has won it, and how the player's own alliance did.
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
    /// Once after each season, for members who are at home. It may come a little later.
    static void AttemptShowResult();
    /// To the page of the alliance's events, with the whole boards of that season.
    void OnButton_Navigate();
};
