// One kind of loot case in the vault: how many the player has, or how far he is from the next one, and page by page
// what may be in it. A tap opens one.
#pragma once

#include "engine/scene/SceneObject.h"
#include "items/kinds/GachaType.h"
#include "ui/shared/ItemPages.h"

#include <functional>

class CountdownLabel;
class Gacha;
class Grid;
class Label;
class PanelMenuItemObject;
class ProgressBar;
class Sprite;
class VideoButton;

// At rest: cases that wear the pictures of a theme, of which none is packaged.
class PanelMenuLootGachaObject : public Component
{
public:
    Ref<PanelMenuItemObject> objItem;
    Ref<Label> labelName;
    // One of these: until there is one, shards or keys, that he can open it, or where it is sold.
    Ref<CountdownLabel> labelTimer;
    Ref<ProgressBar> objShards;
    Ref<SceneObject> buttonClaim, buttonStore;
    Ref<VideoButton> buttonSpeedUp; // over the timer
    Ref<Label> labelShard;
    Ref<Sprite> spriteShard;
    Ref<SceneObject> objUnavailable; // it never opens, or not yet
    Ref<SceneObject> objBadge, objRerollBadge;
    Ref<Sprite> spriteVipPass; // his pass makes a better one of it
    Ref<Label> labelContents, labelPageNo;
    Ref<Grid> gridContents;

    /// Shows the player's VIP pass, where it makes a better case of this one.
    static void ShowVipPass(Sprite& mark, const Gacha& gacha);
    /// A video, while he waits for the next free one.
    static void OfferSpeedUp(VideoButton& button, GachaType type, std::function<void()> then);
    void EnableGacha(const Gacha& gacha);
    void DisableGacha();
    /// What he has of it may have changed.
    void Refresh();
    /// The next page.
    void UpdateContents();
    void OnButton_Claim();
    void OnButton_Info();
    void OnButton_Store();
    void OnButton_Shards();
    void OnButton_Badge();
    void OnButton_RerollBadge();

    void Describe(Fields& f) override;

private:
    void ShowProgress(const Gacha& gacha);
    void LoadContents(const Gacha& gacha);

    GachaType _type = GachaType::MAX; // MAX: none
    ItemPages contents;
};
