// Counts up what a step has brought somebody: one value after the other, each with what it has gained. A tap skips to
// the end.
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
    /// As he stood.
    void SetLevelUp(const Celebration& celebration);
    /// Up to how he stands now.
    void TallyLevelUp();
    /// It counts, or the player still looks at the end.
    bool TallyActive() const { return m_tally.IsRunning(); }
    void OnButton_Skip();

private:
    Routine Count();
    Routine Hold();

    std::vector<PanelMenuSquadInfoLevelUpObject*> m_rows;
    bool statSkip = false; // there is nothing left to skip
    RoutineHandle m_tally;
};
