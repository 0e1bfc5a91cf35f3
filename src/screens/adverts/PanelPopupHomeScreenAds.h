// Lists the possible rewards for a video on the home screen, with a button that plays a video, or the time until the
// next one.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class CountdownLabel;
class Grid;
class Label;

class PanelPopupHomeScreenAds : public PopUpBase
{
public:
    Ref<Grid> tableCriteria; // the prizes, with their chances
    Ref<SceneObject> watchAdButton;
    Ref<Label> noAdAvailable;
    Ref<CountdownLabel> labelNext;

    void Describe(Fields& f) override;
    void ShowPopup();
    void OnButton_Watch();
    void OnButton_Close() override;

private:
    void ValidatePopup();
};
