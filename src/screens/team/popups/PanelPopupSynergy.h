// The synergies (bonuses for certain partners) that a wrestler gets from the team, and those that other partners would
// add.
#pragma once

#include "game/kinds/eGameMode.h"
#include "roster/CharacterDetails.h"
#include "ui/framework/popups/PopUpBase.h"

class Grid;
class Label;
class ScrollView;
class Table;
struct SynergyData;

/// What one synergy adds to a wrestler, as the sum over all members who bring it.
class PanelPopupSynergyTeamObject : public Component
{
public:
    Ref<Label> labelTitle, labelDesc;

    void Describe(Fields& f) override;
    void EnableSynergy(const SynergyData& synergy, int count, float percent);
};

/// A synergy of the wrestler: what one more partner would add, to whom, and which partners it accepts.
class PanelPopupSynergyObject : public Component
{
public:
    Ref<Label> labelTitle, labelDesc;
    Ref<Grid> gridCharacters;

    void Describe(Fields& f) override;
    void EnableSynergy(const SynergyConfig& synergy, const CharacterDetails& details,
                       const CharacterDetails::Squad* team, bool isFull);

private:
    /// Shows the partners of a synergy; those who aren't in the team are darker. Returns false if none of them is in
    /// the team.
    bool LoadCharacters(const SynergyConfig& synergy, const CharacterDetails::Squad* team);
};

class PanelPopupSynergy : public PopUpBase
{
public:
    Ref<Label> labelTitle, labelTeamTitle, labelTeamRatingBoost, labelTeamNone, labelSynergyTitle, labelSynergyEmpty;
    Ref<ScrollView> scrollSynergy;
    Ref<Table> tableSynergy, tableTeam, tableOffered;

    void Describe(Fields& f) override;
    /// Lists the synergies of this mode; MAX: of all modes. Without a team, only the wrestler's own synergies are
    /// listed.
    void ShowPopup(const CharacterDetails& details, eGameMode mode = eGameMode::MAX,
                   const CharacterDetails::Squad* team = nullptr);
    /// Opens the popup for a wrestler in the current fight; the player's wrestlers are shown with the team of the mode.
    static void OpenForFight(const CharacterDetails& fighter, bool isPlayer);

private:
    void LoadTeamSynergies(const CharacterDetails& details, const CharacterDetails::Squad* team);
    void LoadSynergies(const CharacterDetails& details, eGameMode mode, const CharacterDetails::Squad* team);
};
