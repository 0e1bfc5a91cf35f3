// Tells the player that a tour has opened, with its number and a short description. New seasons and episodes need no
// popup: the celebration of the finished one names them.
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
    /// Opens the popup for the story with this index.
    void ShowPopup(int story);

protected:
    void OnOpened() override;
    void OnUncovered() override;

private:
    Routine DelayedShowPopup();
};
