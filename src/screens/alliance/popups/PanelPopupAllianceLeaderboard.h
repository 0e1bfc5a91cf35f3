// Two lists: the members by their points for the alliance, and all alliances. Both count all time or a single season.
#pragma once

#include "backend/QV_GameScores.h"
#include "screens/alliance/popups/PanelPopupAllianceLeaderboardObject.h"
#include "ui/framework/popups/PopUpBase.h"

#include <array>
#include <optional>
#include <vector>

class EventData;
class Grid;
class Label;
class PanelMenuSettingMultipleToggleObject;
class ScrollView;

class PanelPopupAllianceLeaderboard : public PopUpBase
{
public:
    Ref<PanelMenuSettingMultipleToggleObject> toggleLists;
    Ref<ScrollView> scrollRows;
    Ref<Grid> gridRows;
    Ref<Label> labelTitle, labelPleaseWait;
    Ref<SceneObject> objHelp, objYouButton;

    void Describe(Fields& f) override;
    /// Shows the points that count for `season`; null: the points of all time.
    void ShowPopup(const std::shared_ptr<EventData>& season = nullptr);
    /// Shows a list; 0: the members, 1: all alliances.
    void OnButton_Toggle(int list);
    void OnButton_You();
    void OnButton_Info();

private:
    using Standings = std::vector<AllianceStanding>;
    struct List
    {
        Standings standings = {};
        const char* whereEmpty = "k_ALLIANCE_BOARD_WAIT"; // key of the text for an empty list
    };
    static Standings Members();
    static Standings MembersOf(const QV_GameScores& board);
    static Standings Alliances(const QV_GameScores& board);
    void Take(int list, List told);
    void AskForAll();
    void AskFor(const EventData& season);
    void Show(const List& list);

    int m_list = 0;
    std::array<List, 2> m_lists;
    size_t m_count = 0;
    std::optional<size_t> m_you;
};
