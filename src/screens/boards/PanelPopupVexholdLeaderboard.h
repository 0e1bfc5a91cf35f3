// Who leads in a cage tournament, and what each place would pay now.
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
    Ref<SceneObject> objGlobalEmpty; // nobody has won yet
    Ref<Label> objPleaseWait;        // until the server has told it, or what went wrong
    Ref<SceneObject> userLBObjectParent;
    Ref<PanelPopupVexholdLeaderboardObject> userLeaderboardObject; // the player's own place, always in sight
    Ref<SceneObject> resultsPhaseLabelParent;                      // while the last fights are counted
    Ref<CountdownLabel> resultsPhaseLabelTimer;

    void Describe(Fields& f) override;
    void ShowPopup(std::shared_ptr<EventData> event);
    void OnButton_Info();

private:
    bool IsHeldBack() const;
    void FetchLeaderboard();
    void UpdateLeaderboard();
    void EnablePlayer(PanelPopupVexholdLeaderboardObject& row, const LeaderboardPlayer& player,
                      int64_t totalEntries) const;

    std::shared_ptr<EventData> eventData;
    Connection m_board;
};
