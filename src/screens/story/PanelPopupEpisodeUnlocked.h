// A tour has opened: a big number tells which one, and a line what it is.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;
class StarBurst;

class PanelPopupEpisodeUnlocked : public PopUpBase
{
public:
    Ref<Label> labelTitle, labelInfo, labelIndex, labelNews;
    Ref<StarBurst> vfxUnlock;

    void Describe(Fields& f) override;
    /// From 0 on.
    void ShowPopup(int story);

protected:
    void OnOpened() override;
    void OnUncovered() override;

private:
    Routine DelayedShowPopup();
};
