// A wrestler for sale, shown from head to foot.
#pragma once

#include "screens/store/PanelMenuStoreItem.h"

class Grid;
class Picture;

class PanelMenuStoreItemHeroObject : public PanelMenuStoreItem
{
public:
    Ref<Picture> textureFigure;
    Ref<Grid> gridStars;

    void Describe(Fields& f) override;

protected:
    void LoadIcon() override;
};
