// Counts up the numbers that an improvement has changed, one after the other, each with its gain. A tap skips to the
// end.
#pragma once

#include "ui/framework/PanelBase.h"

#include <vector>

class Grid;
class Label;
class PanelMenuSquadInfoLevelUpObject;
class Picture;
class Sprite;
struct Celebration;

class PanelMenuSquadInfoLevelUp : public PanelBase
{
public:
    Ref<Picture> textureManager;
    Ref<Label> labelName, labelRank;
    Ref<Sprite> spriteType, spriteHero;
    Ref<SceneObject> objHero;
    Ref<Grid> gridStars;
    Ref<Grid> gridStats;

    void Describe(Fields& f) override;
    /// Shows the numbers before the improvement.
    void SetLevelUp(const Celebration& celebration);
    /// Counts the numbers up to their values after the improvement.
    void TallyLevelUp();
    /// Whether the numbers are still being counted up, or stay on the screen for the player to read.
    bool TallyActive() const { return m_tally.IsRunning(); }
    void OnButton_Skip();

private:
    Routine Count();
    Routine Hold();

    std::vector<PanelMenuSquadInfoLevelUpObject*> m_rows;
    bool statSkip = false; // whether the numbers have been counted up, so that a tap can't skip this any more
    RoutineHandle m_tally;
};
