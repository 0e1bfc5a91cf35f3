// A row of PanelPopupLeaderboard.
#pragma once

#include "engine/base/Color.h"
#include "engine/scene/SceneObject.h"

#include <string>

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
    /// Who that is.
    void OnButton_Profile();

private:
    Color RankColor(int64_t rank) const;

    bool m_isPlayer = false;
    std::string m_userName;
};
