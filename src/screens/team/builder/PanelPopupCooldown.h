// A wrestler rests after a fight: how long still, and what it costs to wake him now. The opener hears the centre button
// for that. It closes by itself once he is awake.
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
    Ref<VideoButton> buttonSpeedUp; // he rests for a shorter time
    Ref<Label> labelSeasonPass;

    void Describe(Fields& f) override;
    void ShowPopup(std::shared_ptr<COwnedCharacter> character);

protected:
    void OnOpened() override;
    void OnUncovered() override { OnOpened(); }

private:
    Routine FollowPrice();
    void ShowTimer();
    static void SpeedUp(COwnedCharacter& who, float minutes);

    std::shared_ptr<COwnedCharacter> _ownedCharacter;
};
