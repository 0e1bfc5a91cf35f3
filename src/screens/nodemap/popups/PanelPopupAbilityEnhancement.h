// What a node adds to its fight: the abilities that both sides get there, and what it raises and lowers. Where it lets
// the player choose, he can do so here.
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
    Ref<SceneObject> objAbility, objEnhancement; // one at a time
    Ref<TabStrip> tabs;
    Ref<ScrollView> scrollAbility, scrollEnhancement;
    Ref<Table> tableAbilityContent, tableEnhancementContent;
    Ref<Label> labelPlayerAbilityTitle, labelOpponentAbilityTitle;
    Ref<Grid> gridPlayerAbility, gridOpponentAbility;
    Ref<Label> defaultEnhancementHeader, choiceEnhancementHeader;
    Ref<Grid> gridEnhancementDefault, gridEnhancement;
    Ref<SceneObject> objAbilityEmpty, objEnhancementEmpty;

    void Describe(Fields& f) override;
    /// Shows both fighters as they are in that fight. Null where there is nobody. What the node offers is open until
    /// the player has fought there.
    void ShowPopup(const std::shared_ptr<EpisodeNode>& node, const CharacterDetails* player,
                   const CharacterDetails* opponent, bool isOpen);

private:
    void Toggle(bool ability);
    static int AddAbilities(Grid& grid, Label& title, const CharacterDetails* details, bool isPlayer,
                            const EpisodeNode& node);
    int LoadEnhancementChoices(const std::shared_ptr<EpisodeNode>& node, bool isOpen);
};
