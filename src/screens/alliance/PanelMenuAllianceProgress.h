// The points of a fight that was won for the alliance. They are counted up over the map, line by line, until the player
// goes on. If they count for a season, the way to its next prize follows.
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
        float multiplier = 1.0f; // the factor by which the points were already multiplied
    };
    struct Tally
    {
        std::string title = {};
        std::vector<Points> parts = {};
        std::shared_ptr<EventData> season = nullptr; // the season for which the points count; null if there is none
        // index of the season's prize that was the next one before the fight
        int milestone = 0;
        double seasonScore = 0.0; // the alliance's points in the season before the fight
        // Whether the team had wrestlers and managers whom the season features. If not, buttons lead to them.
        bool hasFeaturedWrestler = true, hasFeaturedManager = true;
    };

    Ref<Sprite> spritePanel; // the background, which grows with the number of lines
    Ref<Label> labelTitle, labelPointsTotal;
    Ref<Label> labelPointsCurrent; // the alliance's points in the season
    Ref<Grid> gridPoints;
    Ref<PanelPopupEventRewardsObject> milestoneObject;
    Ref<Grid> gridWays;
    // buttons that appear when all points are counted; all except buttonClose are about the season
    Ref<SceneObject> buttonClose, buttonLeaderboard, buttonFeatureCharacter, buttonManagerBonus;

    void Describe(Fields& f) override;
    Routine TallyProgress(Tally tally);
    /// Closes the page for the back button, but not before everything is counted. False if the page isn't open.
    bool ClosePage();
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

/// A line of PanelMenuAllianceProgress: what the alliance gets points for, and how many.
class PanelMenuAllianceProgressObject : public Component
{
public:
    Ref<Label> labelTitle, labelMultiplier, labelPoints;

    void Describe(Fields& f) override;
    void EnablePoints(const PanelMenuAllianceProgress::Points& part);
};
