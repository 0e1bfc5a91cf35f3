// All triumphs, side by side.
#pragma once

#include "ui/framework/PanelBase.h"

class PanelMenuTriumphObject;
class ScrollView;
class UIListWrap;

class PanelMenuTriumph : public PanelBase
{
public:
    Ref<ScrollView> scrollTriumph;
    Ref<UIListWrap> gridTriumph;

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;

private:
    void FitWindow();
    void ShowTriumphs();
    // `index` picks the card to fill and `row` the place in the list that it shows; a row equal to
    // the number of triumphs gives the closing announcement.
    void WrapTriumphs(int index, int row);

    std::vector<Ref<PanelMenuTriumphObject>> triumphObjects;
};
