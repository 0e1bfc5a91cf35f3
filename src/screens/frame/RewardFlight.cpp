/*
 * Makes reward tiles fly to the place in the bars where the reward belongs. Begin looks up the
 * place with DestinationOf, hangs the tile under `above` and starts its tweens; at the end of the
 * flight OnItemArrived tells the player bar about money or experience and disables the tile.
 * BeginCopy sends a new tile through the same steps.
 */
#include "screens/frame/RewardFlight.h"

#include "core/audio/AudioManager.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "ui/framework/Badge.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>

using enum eItemCategory;

static NavigationState PlaceBelow(const ItemInfo& item)
{
    switch (item.Item) {
    case CHARACTERS:
    case TEAM_MANAGER:
    case TOKEN:
        return NavigationState::SQUAD;
    case ALLIANCE_LOYALTY_POINTS:
    case ALLIANCE_POINT_MULTIPLIER:
        return NavigationState::ALLIANCE;
    default:
        return NavigationState::LOOT;
    }
}

/// Returns the object to which the item flies; null while the bars aren't shown.
static SceneObject* DestinationOf(const ItemInfo& item)
{
    const UIManager* manager = UIManager::GetInstance();
    // The casts also give null for a bar of another type, so such a screen is treated like one
    // without bars.
    auto* bar = manager ? dynamic_cast<PanelMenuPlayer*>(manager->GetPlayer()) : nullptr;
    auto* navigation = manager ? dynamic_cast<PanelMenuNavigation*>(manager->GetNavigation()) : nullptr;
    if (!bar || !navigation) return nullptr;
    switch (item.Item) {
    case CURRENCY:
        return &bar->PlaceOf(static_cast<eCurrency>(item.Subtype1));
    case XP:
        return &bar->barExperience->Object();
    case SEASON_PASS:
    case SUBSCRIPTION_KRAVIX_PASS:
        return bar->objQuests->Object().Parent();
    case TITLE:
    case PROFILE_ICONS:
    case VIP_POINTS:
    case SUBSCRIPTION_VIP_PASS:
        return bar->objPlayer.Get();
    default:
        return navigation->GetNavigationObject(PlaceBelow(item));
    }
}

static void OnItemArrived(PanelMenuItemObject& view)
{
    // This refers to the tile's own info, so DisableItem has to come last.
    const ItemInfo& item = *view.Info();
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Upgrade_Level");
    // The amount is value times quantity, and a quantity of 0 counts as one: 50 with quantity 3
    // adds 150, with quantity 0 it adds 50.
    if (item.Item == CURRENCY)
        PanelMenuPlayer::OnCurrencyToggleEvent(static_cast<eCurrency>(item.Subtype1),
                                               item.Value * std::max(item.Quantity, 1));
    if (item.Item == XP) PanelMenuPlayer::OnExperienceToggleEvent();
    view.DisableItem();
}

bool RewardFlight::Begin(PanelMenuItemObject& view, SceneObject& above)
{
    constexpr float small = 0.2f;
    // Comes before the check of the destination, so a tile that stays takes no input any more
    // either.
    view.ToggleInput(false);
    const SceneObject* destination = DestinationOf(*view.Info());
    if (!destination) return false;
    SceneObject& object = view.Object();
    object.SetParent(&above);
    TweenScale::Begin(object, seconds, Vec3(small), {.ease = Ease::In});
    // Both tweens last equally long, but only this one reports the arrival, so the item is counted
    // once. The function refers to the tile, which must therefore live until the flight ends.
    TweenPosition::BeginWorld(object, seconds, destination->Position(),
                              {.ease = Ease::In, .then = [&view] { OnItemArrived(view); }});
    return true;
}

void RewardFlight::BeginCopy(const PanelMenuItemObject& view, SceneObject& above)
{
    auto copy = Templates::Make<PanelMenuItemObject>("03_UI_Assets/Prefabs/Menu/PanelMenuItemObject", above);
    if (!copy) return;
    copy->InitItem(false);
    copy->EnableItem(*view.Info(), false);
    // The flight starts from wherever the copy is, so it must lie over the original before Begin.
    copy->Object().SetPosition(view.Object().Position());
    // Without a destination the copy would remain lying on top of the original.
    if (!Begin(*copy, above)) copy->Object().Destroy();
}
