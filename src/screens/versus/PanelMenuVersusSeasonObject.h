// The season, shown below the versus hub's cards: the player's points in it (called respect), the way to the next
// prize, and the time that is left.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class CountdownLabel;
class EventData;
class Label;
class PanelMenuItemObject;
class ProgressBar;
class Table;
class Widget;
struct RwdData;

/// A prize of the season on its bar; dim, with a tick, once it is won.
class PanelMenuVersusSeasonMilestoneObject : public Component
{
public:
    Ref<PanelMenuItemObject> item;
    Ref<SceneObject> objWon;
    Ref<Label> labelRespect; // the respect that the player needs for the prize

    void Describe(Fields& f) override;
    void EnableMilestone(const RwdData& prize, double score, float position);
};

class PanelMenuVersusSeasonObject : public Component
{
public:
    Ref<Label> labelName;
    Ref<CountdownLabel> labelTimer;
    Ref<Label> labelRespect;
    Ref<Widget> areaPrizes; // a press here tells what the prizes are
    Ref<ProgressBar> barMilestone;
    Ref<SceneObject> objMilestoneMarkers;
    Ref<Label> labelRank; // the player's rank, shown in place of the bar once all prizes are won
    Ref<Table> tableButtons;
    Ref<SceneObject> buttonLeaderboard;

    void Describe(Fields& f) override;
    /// Shows the season; null hides the object.
    void EnableSeason(std::shared_ptr<EventData> season);
    void OnButton_Rewards();
    void OnButton_Leaderboard();

protected:
    /// Whether the button for the ranking is shown: in versus, once the player has earned respect in the season.
    virtual bool HasBoard(const EventData& season) const;
    virtual void LoadSeasonRank();
    /// Shows or hides the bar with the prizes, if there are any.
    void ShowPrizes(bool isShown);

private:
    void FitWindow();
    void FitPrizes();
    void LoadSeasonMilestones(double score);

    std::shared_ptr<EventData> m_data;
    std::vector<Ref<PanelMenuVersusSeasonMilestoneObject>> m_milestones;
    Connection m_boards, m_window;
};
