/*
 * Fills a popup that asks whether to use an item, and passes the item on if the player agrees.
 * ShowPopup copies the item, notes who the wrestler is, and has TermsOf turn the wrestler's
 * counters into a Terms value, which ShowTerms puts into the widgets. For a free agent, a routine
 * started in OnOpened works out the terms again every second, so that the remaining time counts
 * down. The button hands the copied item to the callback and closes the popup.
 */
#include "screens/squad/details/PanelPopupItemUse.h"

#include "core/balancing/GameVariables.h"
#include "core/helpers/Utility.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/stats/MaterialUse.h"
#include "ui/shared/LivingGuest.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelPopupItemUse);

void PanelPopupItemUse::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelDesc, objItem, tableExtra, labelExtra1, labelExtra2, labelRequirement, objValid,
            objInvalid, labelInvalid, labelUseButton, &PanelPopupItemUse::OnButton_UseItem);
    SKIPPED(f, _info, m_who, _callback);
}

void PanelPopupItemUse::ShowPopup(const ItemInfo& info, const CharacterDetails& character, int count,
                                  UseCallback callback)
{
    LivingGuest::GuestBeside(*this).Show(character);
    _info = info;
    // This changes the popup's own copy, which is also the one that the callback receives later.
    _info.QuantityMax = 0;
    // Keeps the identity rather than a pointer to the wrestler, so that UpdateFreeAgent can look
    // the wrestler up afresh.
    m_who = character.Info();
    _callback = std::move(callback);
    objItem->InitItem(false);
    objItem->EnableItem(_info, false);
    objItem->ToggleInput(false);

    Terms terms = TermsOf(_info, character);
    // A contract that has been applied can be started again without another item, so a count of 0
    // is no obstacle then.
    const bool isSigned = _info.Item == eItemCategory::FREE_AGENT && character.m_iCountAppliedFreeAgent > 0;
    // A refusal from TermsOf takes precedence over a lack of items: a wrestler at the limit sees
    // the limit, even if the player has none of the item.
    const bool isMissing = !terms.refusal && count < 1 && !isSigned;
    if (isMissing) terms.refusal = "k_POP_ITEMUSE_NONE";
    labelTitle->SetText(PanelMenuItemObject::GetTitle(_info));
    labelDesc->SetText(PanelMenuItemObject::GetDesc(_info, !terms.bonusNow.empty()));
    labelUseButton->SetText(Texts::Get(isSigned ? "k_ACTIVATE" : "k_BUTTON_USEITEM"));
    ShowTerms(terms);
    // Must come after ShowTerms, which overwrites this label with the refusal alone.
    if (isMissing) labelInvalid->SetText(labelInvalid->Text() + "\n" + PanelMenuItemObject::GetSource(_info));
}

void PanelPopupItemUse::ShowTerms(const Terms& terms)
{
    tableExtra->SetActive(!terms.bonusNow.empty());
    labelExtra1->SetText(terms.bonusNow);
    labelExtra2->SetText(terms.bonusNext);
    labelRequirement->SetText(terms.requirement);
    objValid->SetActive(!terms.refusal);
    objInvalid->SetActive(terms.refusal != nullptr);
    if (terms.refusal) labelInvalid->SetText(Texts::Get(terms.refusal));
}

PanelPopupItemUse::Terms PanelPopupItemUse::TermsOf(const ItemInfo& info, const CharacterDetails& character)
{
    // Worked out before the switch because three of the cases need it; a free agent's terms come
    // from the contract fields instead.
    const MaterialUse use = MaterialUse::Of(character, info.Item);
    const CARD_DAMAGE_DATA& damage = GameVariables::Instance().CardDamageVariables;
    switch (info.Item) {
    case eItemCategory::OVERDRIVE_MATERIAL:
        return {.requirement = Texts::Format("k_POP_ITEMUSE_OD_TOTAL", use.applied, use.most),
                .refusal = use.UsesLeft() == 0 ? "k_POP_ITEMUSE_OD_MAX" : nullptr};
    case eItemCategory::SKILL_MATERIAL_SMASH:
        return TermsOfSkill(character, use, damage.DAMAGE_SMASH_MIN, damage.DAMAGE_SMASH_MAX);
    case eItemCategory::SKILL_MATERIAL_STEAL:
        return TermsOfSkill(character, use, damage.DAMAGE_STEAL_SIG_MIN, damage.DAMAGE_STEAL_SIG_MAX);
    case eItemCategory::FREE_AGENT:
        return TermsOfFreeAgent(character);
    default:
        return {};
    }
}

/// The conditions for teaching a skill. A wrestler needs overdrive first.
PanelPopupItemUse::Terms PanelPopupItemUse::TermsOfSkill(const CharacterDetails& character, const MaterialUse& use,
                                                         float least, float best)
{
    // Checked before the counts, so without overdrive the requirement line shows this condition
    // and not the number of items used.
    if (character.m_OverDriveLevel < 1)
        return {.requirement = Texts::Get("k_POP_ITEMUSE_OD_REQ"), .refusal = "k_POP_ITEMUSE_OD_INVALID"};
    Terms terms{.requirement = Texts::Format("k_POP_ITEMUSE_SKILL_TOTAL", use.applied, use.most)};
    if (use.UsesLeft() == 0) {
        terms.refusal = "k_POP_ITEMUSE_SKILL_MAX";
    } else if (use.applied > 0) {
        // The limits are damage factors, where 1 means no bonus. With least 1.1, best 1.5 and a
        // used part of 0.5, the factor is 1.1 + 0.4 * 0.5 = 1.3, shown as 30%.
        const auto bonus = [&](int more) {
            return Texts::Fill("{0:0.#}%", (least + (best - least) * use.UsedPart(more) - 1.0f) * 100.0f);
        };
        // Reached with at least one item applied and one use left, so both the present bonus and
        // the next one exist. In the other cases they stay empty, which hides the table.
        terms.bonusNow = bonus(0);
        terms.bonusNext = bonus(1);
    }
    return terms;
}

/// The conditions for a free agent's contract. It works for a time, then rests for a time, and can then begin again.
PanelPopupItemUse::Terms PanelPopupItemUse::TermsOfFreeAgent(const CharacterDetails& character)
{
    // Without a contract, or with a negative time stamp, there is no time to show and no refusal,
    // so the item can be used.
    if (character.m_iCountAppliedFreeAgent < 1 || character.m_FreeAgentActivatedTimeStamp < 0) return {};
    const bool isActive = character.m_IsFreeAgentTypeActive;
    return {.requirement = Texts::Get(isActive ? "k_FREE_AGENT_ACTIVE_TILL" : "k_FREE_AGENT_ACTIVATES_AFTER") + " " +
                           Utility::GetTimeString(character.m_FreeAgentTimeRemaining),
            .refusal = isActive ? "k_EQUIPPED" : "k_EQUIPPED_RESTS"};
}

void PanelPopupItemUse::OnOpened()
{
    if (_info.Item == eItemCategory::FREE_AGENT) StartRoutine(UpdateFreeAgent());
}

Routine PanelPopupItemUse::UpdateFreeAgent()
{
    for (;;) {
        // Looked up on each pass, as the wrestler's data may change during the wait. Without a
        // contract the routine ends before ShowTerms, which leaves the message about a missing
        // item in place.
        const CharacterDetails* character = PlayerData::Current().GetOwnedCharacterDetails(m_who.ID, m_who.Rarity);
        if (!character || character->m_iCountAppliedFreeAgent < 1) co_return;
        ShowTerms(TermsOfFreeAgent(*character));
        co_await Seconds(1.0f);
    }
}

void PanelPopupItemUse::OnButton_UseItem()
{
    if (GetInTransition()) return;
    // The callback is taken out before it is called, so a second tap finds it empty and can't use
    // the item twice.
    if (const UseCallback use = std::exchange(_callback, {})) use(_info);
    OnButton_Close();
}
