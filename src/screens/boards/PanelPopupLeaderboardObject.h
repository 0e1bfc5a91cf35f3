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
    Ref<Sprite> spriteTitle; // the icon of the player's title
    Ref<Label> labelTitle;
    Ref<Grid> gridBadges; // contains the player's badges
    // spriteExtra: the logo of the wrestling show that the player has joined
    Ref<Sprite> objVipPassSprite, objSeasonPass, spriteExtra;
    Color colorFirst, colorSecond, colorThird, colorDefault, colorYou;

    void Describe(Fields& f) override;
    void EnablePlayer(const LeaderboardPlayer& player);
    /// Opens the player's profile.
    void OnButton_Profile();
    /// Explains the pass whose badge the player has pressed.
    void OnButton_SeasonPass();
    void OnButton_VipPass();

private:
    Color RankColor(int64_t rank) const;
    void ShowName(const LeaderboardPlayer& player);
    void ShowBadges(const LeaderboardPlayer& player);

    bool m_isPlayer = false;
    std::string m_userName;
};
