// The best three alliances of a season that is over, and the player's own beside them where it is none of these.
#pragma once

#include "backend/QV_GameScores.h"
#include "engine/scene/SceneObject.h"

class Grid;
class Label;
class Picture;

/// One of them.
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
    Ref<SceneObject> objSeasonCompleteEmpty; // nobody had points

    void Describe(Fields& f) override;
    void ShowSeason(const std::string& name, const QV_GameScores& board);
};
