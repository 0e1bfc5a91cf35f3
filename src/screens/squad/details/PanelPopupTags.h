// Lists the tags that a wrestler shares with others, by category. Events may admit only wrestlers with a certain tag.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class CharacterDetails;
class Grid;
class Label;

/// A category with the wrestler's tags in it.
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
    Ref<SceneObject> objComingSoon; // shown if the wrestler has no tags

    void Describe(Fields& f) override;
    void ShowPopup(const CharacterDetails& details);
};
