// A row of PanelPopupLeaderboard.
#pragma once

#include "engine/base/Color.h"
#include "engine/scene/SceneObject.h"

class Label;
class Sprite;
struct LeaderboardPlayer;

class PanelPopupLeaderboardObject : public Component
{
public:
    Ref<Sprite> spriteBkg;
    Ref<Label> labelRank, labelName, labelScore;
    Color colorFirst, colorSecond, colorThird, colorDefault, colorYou;

    void Describe(Fields& f) override;
    void EnablePlayer(const LeaderboardPlayer& player);

private:
    Color RankColor(int64_t rank) const;
};
