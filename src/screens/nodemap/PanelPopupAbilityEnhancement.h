// What a node adds to its fight: the abilities that both sides get there, and what it raises and lowers.
#pragma once

#include "ui/framework/PopUpBase.h"

class CharacterDetails;
class EpisodeNode;
class Grid;
class Label;
class ScrollView;
class Table;

class PanelPopupAbilityEnhancement : public PopUpBase
{
public:
    Ref<SceneObject> objAbility, objEnhancement; // one at a time
    Ref<SceneObject> markAbility, markEnhancement;
    Ref<ScrollView> scrollAbility, scrollEnhancement;
    Ref<Table> tableAbilityContent;
    Ref<Label> labelPlayerAbilityTitle, labelOpponentAbilityTitle;
    Ref<Grid> gridPlayerAbility, gridOpponentAbility, gridEnhancement;
    Ref<SceneObject> objAbilityEmpty, objEnhancementEmpty;

    void Describe(Fields& f) override;
    /// Both as they are in that fight. Null where there is nobody.
    void ShowPopup(const EpisodeNode& node, const CharacterDetails* player, const CharacterDetails* opponent);
    /// True for the abilities.
    void OnButton_Toggle(bool ability);

private:
    static int AddAbilities(Grid& grid, Label& title, const CharacterDetails* details, bool isPlayer,
                            const EpisodeNode& node);
    int LoadEnhancementChoices(const EpisodeNode& node);
};
