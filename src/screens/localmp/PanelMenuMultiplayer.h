// The start of a match between two devices: the player chooses the kind of connection.
#pragma once

#include "ui/framework/PanelBase.h"

class Grid;

class PanelMenuMultiplayer : public PanelBase
{
public:
    Ref<Grid> objEvents;
    Ref<SceneObject> objButtonWifi, objButtonBluetooth;

    void OnButton_Wifi();
    void OnButton_Bluetooth();
    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;

private:
    Routine OfferItemsAfterDefeat();
};
