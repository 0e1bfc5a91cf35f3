// What a wrestler has in common with others, by what it is about.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class CharacterDetails;
class Grid;
class Label;

/// One category with his tags in it.
class PanelPopupTagsObject : public Component
{
public:
    Ref<Label> labelCategory, labelTags;

    void Describe(Fields& f) override;
};

class PanelPopupTags : public PopUpBase
{
public:
    Ref<Grid> objContent;
    Ref<SceneObject> objComingSoon; // for those who have none

    void Describe(Fields& f) override;
    void ShowPopup(const CharacterDetails& details);
};
