// The season, below the versus hub's cards: how much respect the player has earned in it, how far the next prize is,
// and how long it goes on.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class CountdownLabel;
class EventData;
class Label;
class ProgressBar;
class Sprite;

/// One of its prizes on the bar: grey once it's won.
class PanelMenuVersusSeasonMilestoneObject : public Component
{
public:
    Ref<Sprite> spriteMilestone;
    Ref<Label> labelRespect; // that it takes

    void Describe(Fields& f) override;
    void EnableMilestone(double milestone, double score, float position);
};

class PanelMenuVersusSeasonObject : public Component
{
public:
    Ref<Label> labelName;
    Ref<CountdownLabel> labelTimer;
    Ref<Label> labelRespect;
    Ref<ProgressBar> barMilestone;
    Ref<SceneObject> objMilestoneMarkers;
    Ref<Label> labelRank; // in their place, once all prizes are won
    Ref<SceneObject> buttonLeaderboard;

    void Describe(Fields& f) override;
    /// Null while none runs: it hides.
    void EnableSeason(std::shared_ptr<EventData> season);
    void OnButton_Rewards();
    void OnButton_Leaderboard();

protected:
    virtual void LoadSeasonRank();

private:
    void LoadSeasonMilestones(double score);

    std::shared_ptr<EventData> m_data;
    std::vector<Ref<PanelMenuVersusSeasonMilestoneObject>> m_milestones;
    Connection m_boards;
};
