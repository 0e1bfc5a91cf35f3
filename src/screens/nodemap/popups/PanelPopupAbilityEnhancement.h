// Lists the abilities and the enhancements that a node adds to its fight. If the node offers a choice, the player can
// make it here.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class CharacterDetails;
class EpisodeNode;
class Grid;
class Label;
class ScrollView;
class Table;
class TabStrip;

class PanelPopupAbilityEnhancement : public PopUpBase
{
public:
    Ref<SceneObject> objAbility, objEnhancement; // only one of these is shown
    Ref<TabStrip> tabs;
    Ref<ScrollView> scrollAbility, scrollEnhancement;
    Ref<Table> tableAbilityContent, tableEnhancementContent;
    Ref<Label> labelPlayerAbilityTitle, labelOpponentAbilityTitle;
    Ref<Grid> gridPlayerAbility, gridOpponentAbility;
    Ref<Label> defaultEnhancementHeader, choiceEnhancementHeader;
    Ref<Grid> gridEnhancementDefault, gridEnhancement;
    Ref<SceneObject> objAbilityEmpty, objEnhancementEmpty;

    void Describe(Fields& f) override;
    /// Shows what both fighters get in the fight; null if there is no fighter. `isOpen`: the player may still choose an
    /// enhancement, since they haven't fought there yet.
    void ShowPopup(const std::shared_ptr<EpisodeNode>& node, const CharacterDetails* player,
                   const CharacterDetails* opponent, bool isOpen);

private:
    void Toggle(bool ability);
    static int AddAbilities(Grid& grid, Label& title, const CharacterDetails* details, bool isPlayer,
                            const EpisodeNode& node);
    int LoadEnhancementChoices(const std::shared_ptr<EpisodeNode>& node, bool isOpen);
};
