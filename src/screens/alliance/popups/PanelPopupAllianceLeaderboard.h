// Who has done the most for the alliance, and how it stands among all alliances.
#pragma once

#include "backend/QV_GameScores.h"
#include "ui/framework/popups/PopUpBase.h"

#include <optional>
#include <vector>

class Grid;
class Label;
class PanelMenuSettingMultipleToggleObject;
class ScrollView;
struct AllianceStanding;

// At rest: the boards of a season of alliances.
class PanelPopupAllianceLeaderboard : public PopUpBase
{
public:
    Ref<PanelMenuSettingMultipleToggleObject> toggleLists;
    Ref<ScrollView> scrollRows;
    Ref<Grid> gridRows;
    Ref<Label> labelPleaseWait;
    Ref<SceneObject> objHelp, objYouButton;

    void Describe(Fields& f) override;
    void ShowPopup();
    /// 0: the members, 1: all alliances.
    void OnButton_Toggle(int list);
    void OnButton_You();
    void OnButton_Info();

private:
    using Standings = std::vector<AllianceStanding>;
    static Standings Members();
    static Standings Alliances(const QV_GameScores& board);
    void Show(const Standings& standings, const char* whereEmpty);
    void ShowAlliances();

    int m_list = 0;
    std::optional<QV_GameScores> m_board;
    const char* m_boardState = ""; // the text that stands there without one
    size_t m_count = 0;
    std::optional<size_t> m_you;
};
