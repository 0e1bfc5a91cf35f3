// One side of the next match: who he is, who fights for him, and how he has done so far.
#pragma once

#include "engine/scene/SceneObject.h"
#include "roster/CharacterDetails.h"

class Grid;
class Label;
class PanelMenuSquadObject;

class PanelMenuVersusMatchObject : public Component
{
public:
    Ref<Label> labelName, labelLevel;
    Ref<Grid> gridSquad;
    Ref<Label> labelWinStreakBest, labelWinStreak, labelWinRate;

    void Describe(Fields& f) override;
    void OnCreated() override;
    struct Side
    {
        std::string name;
        int level = 1;
        CharacterDetails::Squad squad;
        int winStreakBest = 0, winStreak = 0, wins = 0, losses = 0;
        bool isMine = false;
    };
    void Show(const Side& side);
    /// Green wins, red losses.
    static std::string WinRate(int wins, int losses);

private:
    std::vector<Ref<PanelMenuSquadObject>> m_squad;
};
