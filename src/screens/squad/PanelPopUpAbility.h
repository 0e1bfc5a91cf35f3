// Lists a wrestler's best moves and his abilities, by their origin. If it is opened for a fight, it includes the
// abilities that the fight and the team's manager give him.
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
    // The title of each section, and the list below it
    Ref<Label> labelDynamic, labelManager, labelAdvanceAbility, labelSignature, labelPassive, labelMove, labelAbilities,
        labelStolenAbilities, labelLocked;
    Ref<Grid> gridDynamicAbilities, gridManagerAbilities, gridAdvanceAbility, gridSignatureAbilities,
        gridPassiveAbilities, gridMoveAbilities, gridAbilities, gridStolenAbilities, gridLockedAbilities;

    void Describe(Fields& f) override;
    /// Shows the wrestler's own abilities. With `node`, also those that he will have in this node's fight, on the
    /// player's side or the opponent's. `deck` holds his moves in a running fight.
    void ShowPopup(const CharacterDetails& details, bool isPlayer = true, const EpisodeNode* node = nullptr,
                   const Deck* deck = nullptr);
    void OnButton_Overdrive();

private:
    void LoadClass(const CharacterDetails& details);
    void LoadSignatures(const Deck& deck);
    /// Lists the wrestler's abilities. `withGiven`: also those that the fight and the manager give him.
    void LoadAbilities(const CharacterDetails& details, bool isPlayer, const EpisodeNode* node, bool withGiven);
};
