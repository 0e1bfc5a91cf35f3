// A group of wrestlers or managers who bring the same number of points in a season of alliances.
#pragma once

#include "engine/scene/Component.h"

#include <string>
#include <vector>

class Grid;
class ItemInfo;
class Label;

class PanelPopupFeaturedObject : public Component
{
public:
    Ref<Label> labelDesc;
    Ref<Grid> gridCharacters;

    void Describe(Fields& f) override;
    void LoadGroup(const std::string& text, const std::vector<ItemInfo>& items);
};
