// A tool for developers: sets the rank, level and overdrive of the player's wrestler for free. In development builds,
// F5 opens it over the wrestler's details.
#pragma once

#include "ui/framework/PanelBase.h"

#include <functional>
#include <memory>

class CharacterDetails;
class Label;

class PanelMenuSquadInfoDetailCheat : public PanelBase
{
public:
    Ref<Label> labelRankCharacter, labelLevelCharacter, labelOverdriveCharacter;

    void Describe(Fields& f) override;
    void OnInit(std::shared_ptr<CharacterDetails> own, std::function<void()> onMoved);

    void OnButton_RankMinus() { updateRank(-1); }
    void OnButton_RankPlus() { updateRank(+1); }
    void OnButton_LevelMinus() { updateLevel(-1); }
    void OnButton_LevelPlus() { updateLevel(+1); }
    void OnButton_OverdriveMinus() { UpdateOverdrive(-1); }
    void OnButton_OverdrivePlus() { UpdateOverdrive(+1); }
    void OnButton_Max();
    void OnButton_UnMax();
    void OnButton_Close() { Disable(true); }

private:
    void updateRank(int steps);
    void updateLevel(int steps);
    void UpdateOverdrive(int stones);
    void Place(int rank, int level);
    void Refresh();

    std::shared_ptr<CharacterDetails> m_own;
    std::function<void()> m_onMoved;
};
