// What a wrestler can do that others can't: the moves in which he is at his best, and his abilities. Opened with the
// template "PanelPopUpAbility".
#pragma once

#include "ui/framework/PopUpBase.h"

class CharacterDetails;
class Label;
class ScrollView;
class Sprite;
class Table;

// At rest: what managers, story nodes and opponents add.
class PanelPopUpAbility : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<Sprite> spriteClass;
    Ref<Label> labelInfo;
    Ref<Label> labelClassMove;
    Ref<ScrollView> scrollAbilities;
    Ref<Table> tableContent;

    void Describe(Fields& f) override;
    void ShowPopup(const CharacterDetails& details);

private:
    void LoadClass(const CharacterDetails& details);
    void LoadAbilities(const CharacterDetails& details);
};
