// The best three alliances of the last season, and the player's own if it isn't among them.
#pragma once

#include "backend/QV_GameScores.h"
#include "engine/scene/SceneObject.h"

class Grid;
class Label;
class Picture;

/// One of the alliances on the podium, with its result in the last season.
class PanelMenuAllianceSeasonCompleteObject : public Component
{
public:
    Ref<Label> labelName, labelPoints, labelRank;
    Ref<Picture> textureClan;

    void Describe(Fields& f) override;
    void EnableAlliance(const QV_GameScore& alliance);
    void DisableAlliance();
};

class PanelMenuAllianceSeasonPodium : public Component
{
public:
    Ref<Label> labelSeasonCompleteTitle;
    Ref<Grid> gridSeasonComplete;
    Ref<PanelMenuAllianceSeasonCompleteObject> objAllianceSeasonCompleteYou;
    Ref<SceneObject> objSeasonCompleteEmpty; // shown if no alliance had any points

    void Describe(Fields& f) override;
    void ShowSeason(const std::string& name, const QV_GameScores& board);
};
