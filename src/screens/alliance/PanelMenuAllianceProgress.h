// After a fight that was won for the alliance: what it was worth, line by line, counted up over the map until the
// player goes on. Where its points count for a season, the way to that one's next prize follows.
#pragma once

#include "ui/framework/PanelBase.h"

class EventData;
class Grid;
class Label;
class PanelPopupEventRewardsObject;
class Sprite;
class Widget;

class PanelMenuAllianceProgress : public PanelBase
{
public:
    struct Points
    {
        std::string title;
        int points = 0;
        float multiplier = 1.0f; // that they have in them already
    };
    struct Tally
    {
        std::string title = {};
        std::vector<Points> parts = {};
        std::shared_ptr<EventData> season = nullptr; // null where they count for none
        int milestone = 0;                           // the prize that came next, and its alliance's points, before the
        double seasonScore = 0.0;                    // fight
        // Whether some of it came by wrestlers and managers whom the season features. Who has none is shown the way.
        bool hasFeaturedWrestler = true, hasFeaturedManager = true;
    };

    Ref<Sprite> spritePanel; // as high as it needs to be
    Ref<Label> labelTitle, labelPointsTotal;
    Ref<Label> labelPointsCurrent; // how its season stands
    Ref<Grid> gridPoints;
    Ref<PanelPopupEventRewardsObject> milestoneObject;
    Ref<Grid> gridWays;
    // Once all is counted; the last three lead on from the season's points.
    Ref<SceneObject> buttonClose, buttonLeaderboard, buttonFeatureCharacter, buttonManagerBonus;

    void Describe(Fields& f) override;
    Routine TallyProgress(Tally tally);
    /// The way back closes it, but not before all is counted. False while it isn't there.
    bool TakeBack();
    void OnButton_Close();
    void OnButton_Leaderboard();
    void OnButton_FeaturedCharacter();
    void OnButton_ManagerBonus();

private:
    void Prepare(const Tally& tally);
    void ShowWaysOn(const Tally& tally, double points);
    Routine TallyPoints(Ref<Widget> line, int from, int to);
    Routine TallyMilestones(std::shared_ptr<EventData> season, int milestone, double from, double to);

    bool m_canClose = false;
    std::shared_ptr<EventData> m_season;
};

/// One of its lines.
class PanelMenuAllianceProgressObject : public Component
{
public:
    Ref<Label> labelTitle, labelMultiplier, labelPoints;

    void Describe(Fields& f) override;
    void EnablePoints(const PanelMenuAllianceProgress::Points& part);
};
