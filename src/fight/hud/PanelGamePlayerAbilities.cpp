// The icons of running abilities below both health bars.
#include "engine/ui/Widgets.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/hud/HudSides.h"
#include "fight/hud/PanelGamePlayer.h"
#include "fight/hud/PanelGamePlayerAbilityObject.h"

#include <algorithm>

namespace {

constexpr size_t mostShown = 5;
using Icon = Ref<PanelGamePlayerAbilityObject>;

bool IsShown(const AbilityBase& ability)
{
    const auto* advance = dynamic_cast<const AdvanceAbility*>(&ability);
    return !advance || advance->IsShown();
}

/// Returns the side of the screen for the ability's icon. 1: left, 2: right. Debuffs are shown on their victim's side.
int SlotOf(int playerNum, const AbilityBase& ability)
{
    return HudSides::SlotOf(AbilityBase::GetAbilityPlayer(ability.m_eAbilityType, playerNum));
}

/// Returns the icon that shows the ability; null if there is none.
PanelGamePlayerAbilityObject* IconOf(const std::vector<Icon>& icons, Ptr<AbilityBase> ability)
{
    const auto found = std::ranges::find_if(icons, [&](const Icon& icon) { return icon->abilityRef() == ability; });
    return found == icons.end() ? nullptr : found->Get();
}

PanelGamePlayerAbilityObject* FreeIcon(const std::vector<Icon>& icons)
{
    const auto found = std::ranges::find_if(icons, [](const Icon& icon) { return !icon->Active(); });
    return found == icons.end() ? nullptr : found->Get();
}

/// Puts hidden icons first, then those whose time ends next.
void Sort(Grid& row)
{
    const auto rank = [](const SceneObject& object) {
        const auto* icon = object.Get<PanelGamePlayerAbilityObject>();
        return icon->Active() ? icon->Timer() : -1.0f;
    };
    row.Object().SortChildren([&](const SceneObject& a, const SceneObject& b) { return rank(a) < rank(b); });
    row.Reposition();
}

}

void PanelGamePlayer::InitAbilities(Side& side)
{
    side.abilities = Templates::MakeMany<PanelGamePlayerAbilityObject>(
        "03_UI_Assets/Prefabs/Game/PanelGamePlayerAbilityObject", side.abilityRow->Object(), mostShown, "Ability_{0}");
    for (const Icon& icon : side.abilities) icon->DisableAbility();
}

void PanelGamePlayer::ListenToAbilities()
{
    untilDestroyed.Add(OnAbilityInitEvent, this, &PanelGamePlayer::OnAbilityInit);
    untilDestroyed.Add(OnActiveAbilityUpdateEvent, this, &PanelGamePlayer::OnActiveAbilityUpdate);
    untilDestroyed.Add(OnAbilityEndEvent, this, &PanelGamePlayer::OnAbilityEnd);
    untilDestroyed.Add(OnAbilityRefreshEvent, this, &PanelGamePlayer::OnAbilityRefresh);
    untilDestroyed.Add(OnAbilityPowerEvent, this, &PanelGamePlayer::OnAbilityPower);
}

void PanelGamePlayer::OnAbilityInit(int playerNum, Ptr<AbilityBase> ability)
{
    if (!IsShown(*ability)) return;
    const int slot = SlotOf(playerNum, *ability);
    const Side& side = SideOf(slot == 1);
    PanelGamePlayerAbilityObject* icon = IconOf(side.abilities, ability);
    if (!icon) icon = FreeIcon(side.abilities);
    if (!icon) return;
    icon->EnableAbility(ability, slot);
    Sort(*side.abilityRow);
}

void PanelGamePlayer::OnActiveAbilityUpdate(int playerNum, Ptr<AbilityBase> ability)
{
    const int slot = SlotOf(playerNum, *ability);
    const Side& side = SideOf(slot == 1);
    if (PanelGamePlayerAbilityObject* icon = IconOf(side.abilities, ability)) {
        icon->EnableAbility(ability, slot);
        Sort(*side.abilityRow);
    }
}

void PanelGamePlayer::OnAbilityEnd(int playerNum, Ptr<AbilityBase> ability)
{
    const Side& side = SideOf(SlotOf(playerNum, *ability) == 1);
    if (PanelGamePlayerAbilityObject* icon = IconOf(side.abilities, ability)) icon->DisableAbility();
}

void PanelGamePlayer::OnAbilityRefresh(int num) { Sort(*SideOf(num == 1).abilityRow); }

void PanelGamePlayer::OnAbilityPower(int playerNum, Ptr<AbilityBase> ability, int power)
{
    const Side& side = SideOf(SlotOf(playerNum, *ability) == 1);
    if (PanelGamePlayerAbilityObject* icon = IconOf(side.abilities, ability)) icon->SetCount(power);
}
