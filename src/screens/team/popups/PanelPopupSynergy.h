// What a wrestler's team gives him, and whom else he would like beside him.
#pragma once

#include "game/kinds/eGameMode.h"
#include "roster/CharacterDetails.h"
#include "ui/framework/popups/PopUpBase.h"

class Grid;
class Label;
class ScrollView;
class Table;
struct SynergyData;

/// What one synergy gives him, however many of the team bring it about.
class PanelPopupSynergyTeamObject : public Component
{
public:
    Ref<Label> labelTitle, labelDesc;

    void Describe(Fields& f) override;
    void EnableSynergy(const SynergyData& synergy, int count, float percent);
};

/// One that he offers: what one more partner would do by it, to whom, and who that could be.
class PanelPopupSynergyObject : public Component
{
public:
    Ref<Label> labelTitle, labelDesc;
    Ref<Grid> gridCharacters;

    void Describe(Fields& f) override;
    void EnableSynergy(const SynergyConfig& synergy, const CharacterDetails& details,
                       const CharacterDetails::Squad* team, bool isFull);

private:
    /// Shows the wrestlers of a synergy; those who aren't in the team are darker. False while none is.
    bool LoadCharacters(const SynergyConfig& synergy, const CharacterDetails::Squad* team);
};

class PanelPopupSynergy : public PopUpBase
{
public:
    Ref<Label> labelTitle, labelTeamTitle, labelTeamRatingBoost, labelTeamNone, labelSynergyTitle, labelSynergyEmpty;
    Ref<ScrollView> scrollSynergy;
    Ref<Table> tableSynergy, tableTeam, tableOffered;

    void Describe(Fields& f) override;
    /// MAX stands for all modes. Without a team, only what he offers; in an empty one nobody helps him.
    void ShowPopup(const CharacterDetails& details, eGameMode mode = eGameMode::MAX,
                   const CharacterDetails::Squad* team = nullptr);
    /// In the game's mode: the player's wrestlers have a team there.
    static void OpenForFight(const CharacterDetails& fighter, bool isPlayer);

private:
    void LoadTeamSynergies(const CharacterDetails& details, const CharacterDetails::Squad* team);
    void LoadSynergies(const CharacterDetails& details, eGameMode mode, const CharacterDetails::Squad* team);
};
