// A card that slides up and tells what an improvement has opened, such as an ability. It stays until the player taps.
#pragma once

#include "screens/squad/upgrades/Celebration.h"
#include "ui/framework/PanelBase.h"

class Label;
class Picture;
class Sprite;

class PanelMenuSquadInfoUnlock : public PanelBase
{
public:
    Ref<Picture> textureManager;
    Ref<SceneObject> objUnlock; // the part that slides
    Ref<Label> labelUnlockTitle, labelUnlockInfo;
    Ref<Sprite> spriteUnlock;
    Ref<Sprite> spriteUnlockBkg, spriteUnlockBorder; // the background of an ability's icon

    void Describe(Fields& f) override;
    void SetUnlock(const Celebration& celebration);
    void ShowUnlock();
    bool UnlockActive() const { return _unlockActive; }
    void OnButton_Skip() { _unlockActive = false; }

protected:
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    bool _unlockActive = false;
};
