// What a wrestler can do that others can't: the moves in which he is at his best, and his abilities; before a fight
// also what the fight and the team's manager give him. Opened with the template "PanelPopUpAbility".
#pragma once

#include "ui/framework/PopUpBase.h"

class CharacterDetails;
class EpisodeNode;
class Grid;
class Label;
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
    Ref<ScrollView> scrollAbilities;
    Ref<Table> tableContent;
    // Each with its title
    Ref<Label> labelDynamic, labelManager, labelAbilities;
    Ref<Grid> gridDynamicAbilities, gridManagerAbilities, gridAbilities;

    void Describe(Fields& f) override;
    /// As he is by himself; with a node, as he will be in its fight on that side.
    void ShowPopup(const CharacterDetails& details, bool isPlayer = true, const EpisodeNode* node = nullptr);

private:
    void LoadClass(const CharacterDetails& details);
    void LoadAbilities(const CharacterDetails& details, bool isPlayer, const EpisodeNode* node);
};
