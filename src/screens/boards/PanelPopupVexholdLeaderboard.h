// The leaderboard of a cage tournament, with the reward that each rank would bring now.
//
//     Popups::Open<PanelPopupVexholdLeaderboard>(event);
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <memory>

class CountdownLabel;
class EventData;
class Grid;
class Label;
class PanelPopupVexholdLeaderboardObject;
class ScrollView;
struct LeaderboardPlayer;

class PanelPopupVexholdLeaderboard : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<ScrollView> scrollGlobal;
    Ref<Grid> gridGlobal;
    Ref<SceneObject> objGlobalEmpty; // shown if nobody has won yet
    Ref<Label> objPleaseWait;        // shown until the server answers, or if something has gone wrong
    Ref<SceneObject> userLBObjectParent;
    // the player's own row, which stays visible while the list is scrolled; hidden if the player has no rank
    Ref<PanelPopupVexholdLeaderboardObject> userLeaderboardObject;
    Ref<SceneObject> resultsPhaseLabelParent; // shown while the last fights are being counted
    Ref<CountdownLabel> resultsPhaseLabelTimer;

    void Describe(Fields& f) override;
    void ShowPopup(std::shared_ptr<EventData> event);
    void OnButton_Info();

private:
    bool AreRanksHidden() const;
    void FetchLeaderboard();
    void UpdateLeaderboard();
    void EnablePlayer(PanelPopupVexholdLeaderboardObject& row, const LeaderboardPlayer& player,
                      int64_t totalEntries) const;

    std::shared_ptr<EventData> eventData;
    Connection m_board;
};
