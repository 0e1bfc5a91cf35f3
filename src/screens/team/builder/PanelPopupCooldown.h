// Shows how long a wrestler still has to rest after a fight, and what it costs to end the rest now. If the player
// presses the centre button, the code that opened the popup takes the money and wakes the wrestler. The popup closes by
// itself when the rest is over.
#pragma once

#include "engine/scene/Routine.h"
#include "ui/framework/popups/PopUpBase.h"

class COwnedCharacter;
class CountdownLabel;
class Label;
class PanelMenuSquadListObject;
class PriceTag;
class VideoButton;

class PanelPopupCooldown : public PopUpBase
{
public:
    Ref<Label> labelCharacter;
    Ref<PanelMenuSquadListObject> card;
    Ref<CountdownLabel> labelTimer;
    Ref<Label> labelInfo;
    Ref<SceneObject> buttonGoldCost;
    Ref<PriceTag> priceCost;
    Ref<VideoButton> buttonSpeedUp; // offers a video that shortens the rest
    Ref<Label> labelSeasonPass;

    void Describe(Fields& f) override;
    void ShowPopup(std::shared_ptr<COwnedCharacter> character);

protected:
    void OnOpened() override;
    void OnUncovered() override { OnOpened(); }

private:
    Routine UpdatePrice();
    void ShowTimer();
    static void SpeedUp(COwnedCharacter& who, float minutes);

    std::shared_ptr<COwnedCharacter> _ownedCharacter;
};
