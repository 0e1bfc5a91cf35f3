// Lists a wrestler's best moves and his abilities, by their origin. Before a fight, this includes abilities that the
// fight and the team's manager give him.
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
    Ref<SceneObject> objEmpty; // shown if the wrestler has no abilities
    // Each with its title
    Ref<Label> labelDynamic, labelManager, labelAdvanceAbility, labelSignature, labelPassive, labelMove, labelAbilities,
        labelStolenAbilities, labelLocked;
    Ref<Grid> gridDynamicAbilities, gridManagerAbilities, gridAdvanceAbility, gridSignatureAbilities,
        gridPassiveAbilities, gridMoveAbilities, gridAbilities, gridStolenAbilities, gridLockedAbilities;

    void Describe(Fields& f) override;
    /// Shows the wrestler's own abilities; with a node, those that he will have in its fight on this side. `deck` is
    /// the one that he has in a running fight.
    void ShowPopup(const CharacterDetails& details, bool isPlayer = true, const EpisodeNode* node = nullptr,
                   const Deck* deck = nullptr);
    void OnButton_Overdrive();

private:
    void LoadClass(const CharacterDetails& details);
    void LoadSignatures(const Deck& deck);
    /// `withGiven`: also the abilities that the fight and the manager give.
    void LoadAbilities(const CharacterDetails& details, bool isPlayer, const EpisodeNode* node, bool withGiven);
};
