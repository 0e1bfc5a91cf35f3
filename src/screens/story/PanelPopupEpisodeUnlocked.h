// Something of a story has opened: a big number tells which episode, season or tour, and a line what is new there.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;
class StarBurst;

class PanelPopupEpisodeUnlocked : public PopUpBase
{
public:
    enum class What
    {
        Episode,
        Season,
        Story
    };

    Ref<Label> labelTitle, labelInfo, labelIndex, labelNews;
    Ref<StarBurst> vfxUnlock;

    void Describe(Fields& f) override;
    /// From 0 on.
    void ShowPopup(What what, int index);

protected:
    void OnShown() override;

private:
    Routine DelayedShowPopup();
};
