/*
 * Shows one improving item for a wrestler: its name, how many the player owns and how far its use
 * has come. `EnableItem` fills the entry, and for a free agent's contract a routine then renews
 * the state once a second, since that text can contain a running time. Other items keep their text
 * until the entry is filled again.
 */
#include "screens/squad/details/PanelMenuSquadInfoItemObject.h"

#include "core/helpers/Utility.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/CharacterDetails.h"
#include "roster/stats/MaterialUse.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelMenuSquadInfoItemObject);

void PanelMenuSquadInfoItemObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, objItem, labelName, labelAmount, labelActive, &PanelMenuSquadInfoItemObject::OnButton_Select);
    SKIPPED(f, OnSelect, _info, m_who);
}

void PanelMenuSquadInfoItemObject::EnableItem(const CharacterDetails& details, const ItemInfo& info)
{
    // Both are stored before `ShowState` and `OnActivated`, which read `_info`. The routine looks
    // the wrestler up anew through `m_who`, so it holds no pointer to `details`.
    _info = info;
    m_who = details.Info();
    const int owned = PlayerData::Current().m_inventory->m_ItemsInventory.Count(info.Id());
    objItem->InitItem(false);
    objItem->EnableItem(info, false);
    objItem->ToggleInput(false);
    labelName->SetText(PanelMenuItemObject::GetTitle(info));
    labelAmount->SetText(Text::Format(owned > 0 ? "[6BE38A]x{0}[-]" : "[FF9C8C]x{0}[-]", owned));
    ShowState(details);
    OnActivated();
}

static std::string StateOfFreeAgent(const CharacterDetails& details)
{
    if (details.m_iCountAppliedFreeAgent < 1) return {};
    if (details.m_FreeAgentActivatedTimeStamp < 0) return Texts::Get("k_READY_TO_ACTIVATES");
    return Texts::Get(details.m_IsFreeAgentTypeActive ? "k_FREE_AGENT_ACTIVE_TILL" : "k_FREE_AGENT_ACTIVATES_AFTER") +
           " " + Utility::GetTimeString(details.m_FreeAgentTimeRemaining);
}

static std::string StateOf(const ItemInfo& item, const CharacterDetails& details)
{
    if (item.Item == eItemCategory::FREE_AGENT) return StateOfFreeAgent(details);
    const bool isStone = item.Item == eItemCategory::OVERDRIVE_MATERIAL;
    // Items other than stones need an overdrive level of at least 1. Past that, an item with 3 of
    // 10 uses applied puts 3 and 10 into the text, and one with none left says so.
    if (!isStone && details.m_OverDriveLevel < 1) return Texts::Get("k_POP_ITEMUSE_OD_REQ");
    const MaterialUse use = MaterialUse::Of(details, item.Item);
    if (use.UsesLeft() == 0) return Texts::Get("k_POP_ITEMUSE_OD_MAXED");
    return Texts::Format(isStone ? "k_POP_ITEMUSE_OD_TOTAL" : "k_POP_ITEMUSE_SKILL_TOTAL", use.applied, use.most);
}

void PanelMenuSquadInfoItemObject::ShowState(const CharacterDetails& details)
{
    labelActive->SetText(StateOf(_info, details));
}

void PanelMenuSquadInfoItemObject::OnActivated()
{
    if (_info.Item != eItemCategory::FREE_AGENT || !IsActive()) return;
    // Earlier routines are stopped first, so that filling the entry twice doesn't leave two
    // running.
    StopAllRoutines();
    StartRoutine(UpdateFreeAgent());
}

Routine PanelMenuSquadInfoItemObject::UpdateFreeAgent()
{
    for (;;) {
        const CharacterDetails* own = PlayerData::Current().GetOwnedCharacterDetails(m_who.ID, m_who.Rarity);
        // Ends once the player no longer has the wrestler or the entry shows another item.
        if (!own || _info.Item != eItemCategory::FREE_AGENT) co_return;
        ShowState(*own);
        co_await Seconds(1.0f);
    }
}
