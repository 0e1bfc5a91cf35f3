// A kind of loot case: how many the player has, or how much is missing to the next one, and on several pages what it
// may contain. A tap opens one.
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

// A loot case in the list of cases, with what the player needs to open it. At rest: cases whose pictures belong to a
// theme. The game has no such pictures yet.
class PanelMenuLootGachaObject : public Component
{
public:
    Ref<PanelMenuItemObject> objItem;
    Ref<Label> labelName;
    // Only one of these is shown: the time until the next case, the shards or keys for it, a button that opens a case,
    // or one that leads to the store.
    Ref<CountdownLabel> labelTimer;
    Ref<ProgressBar> objShards;
    Ref<SceneObject> buttonClaim, buttonStore;
    Ref<VideoButton> buttonSpeedUp; // offers a video that shortens the waiting time; shown over the timer
    Ref<Label> labelShard;
    Ref<Sprite> spriteShard;
    Ref<SceneObject> objUnavailable; // shown if the case never opens, or can't be opened yet
    Ref<SceneObject> objBadge, objRerollBadge;
    Ref<Sprite> spriteVipPass; // shown if the player's VIP pass improves the case
    Ref<Label> labelContents;
    Ref<Grid> gridContents;

    /// Shows the player's VIP pass if it improves this case.
    static void ShowVipPass(Sprite& mark, const Gacha& gacha);
    /// Offers a video that shortens the time until the next free case.
    static void OfferSpeedUp(VideoButton& button, GachaType type, std::function<void()> then);
    void EnableGacha(const Gacha& gacha);
    void DisableGacha();
    /// Updates the tile after the player's cases, shards or keys may have changed.
    void Refresh();
    /// Shows the next prize that the case may contain.
    void UpdateContents();
    /// Goes on to a prize that none of the other cases shows, if there is one.
    void ShowUnlike(const std::vector<Ref<PanelMenuLootGachaObject>>& others);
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

    GachaType _type = GachaType::MAX; // the kind of case; MAX: the tile isn't used
    ItemPages contents;
};
