// What a wrestler can do that others can't: the moves in which he is at his best, and his abilities, by where he has
// them from. Before a fight, that is also the fight and the team's manager.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class CharacterDetails;
class Deck;
class EpisodeNode;
class Grid;
class Label;
class ProgressBar;
class ScrollView;
class Sprite;
class Table;

class PanelPopUpAbility : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<Sprite> spriteClass;
    Ref<Label> labelInfo;
    Ref<Label> labelClassMove;
    Ref<ProgressBar> barRank;
    Ref<Label> labelRank;
    Ref<ScrollView> scrollAbilities;
    Ref<Table> tableContent;
    Ref<SceneObject> objEmpty; // for those who have none
    // Each with its title
    Ref<Label> labelDynamic, labelManager, labelAdvanceAbility, labelSignature, labelPassive, labelMove, labelAbilities,
        labelStolenAbilities, labelLocked;
    Ref<Grid> gridDynamicAbilities, gridManagerAbilities, gridAdvanceAbility, gridSignatureAbilities,
        gridPassiveAbilities, gridMoveAbilities, gridAbilities, gridStolenAbilities, gridLockedAbilities;

    void Describe(Fields& f) override;
    /// As he is by himself; with a node, as he will be in its fight on that side. Whoever is in a fight has been dealt
    /// a deck for it.
    void ShowPopup(const CharacterDetails& details, bool isPlayer = true, const EpisodeNode* node = nullptr,
                   const Deck* deck = nullptr);
    void OnButton_Overdrive();

private:
    void LoadClass(const CharacterDetails& details);
    void LoadSignatures(const Deck& deck);
    /// Given: by the fight and by the manager.
    void LoadAbilities(const CharacterDetails& details, bool isPlayer, const EpisodeNode* node, bool withGiven);
};
