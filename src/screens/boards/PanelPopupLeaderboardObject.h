// A row of PanelPopupLeaderboard.
#pragma once

#include "engine/base/Color.h"
#include "engine/scene/SceneObject.h"

#include <string>

class Grid;
class Label;
class Sprite;
struct LeaderboardPlayer;

class PanelPopupLeaderboardObject : public Component
{
public:
    Ref<Sprite> spriteBkg;
    Ref<Label> labelRank, labelName, labelScore;
    Ref<Sprite> spriteTitle; // with what he is called
    Ref<Label> labelTitle;
    Ref<Grid> gridBadges;                                     // of those that he has:
    Ref<Sprite> objVipPassSprite, objSeasonPass, spriteExtra; // the last one is his show's
    Color colorFirst, colorSecond, colorThird, colorDefault, colorYou;

    void Describe(Fields& f) override;
    void EnablePlayer(const LeaderboardPlayer& player);
    /// Who that is.
    void OnButton_Profile();
    /// What the badge stands for.
    void OnButton_SeasonPass();
    void OnButton_VipPass();

private:
    Color RankColor(int64_t rank) const;
    void ShowName(const LeaderboardPlayer& player);
    void ShowBadges(const LeaderboardPlayer& player);

    bool m_isPlayer = false;
    std::string m_userName;
};
