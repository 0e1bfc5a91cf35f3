#include "ui/shared/PanelPopupItemInfo.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "game/RemoteSwitches.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/rewards/LootOpening.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PanelPopupInfoList.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(PanelPopupItemInfo);

static constexpr float TIME_CONTENTS = 3.0f; // seconds for which each page of contents is shown

void PanelPopupItemInfo::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, objItem, objInfo, labelInfo, labelSource, labelCount, countdown, buttonPass, objCharacter,
            objCard, labelClass, labelHealth, labelPower, labelAbility, objContents, labelContentsGacha, gridContents,
            widgetContentPrev, widgetContentNext, labelPageNo, buttonOdds);
    SKIPPED(f, _contents, _contentTimer);
    MEMBERS(f, &PanelPopupItemInfo::OnButton_Prev, &PanelPopupItemInfo::OnButton_Next,
            &PanelPopupItemInfo::OnButton_Odds, &PanelPopupItemInfo::OnButton_Pass);
}

/// Whether the popup shows the chances of a loot case. If the player can choose the items freely, there are no chances.
static bool TellsOdds(const Gacha& gacha)
{
    return RemoteSwitches::Get().LootDropRatesEnabled > 0 && !gacha.HideRates && !gacha.HideItems && !gacha.m_Picker;
}

void PanelPopupItemInfo::ShowPopup(const ItemInfo& info, bool hasBonus)
{
    const ItemTables& tables = ItemTables::Current();
    const CharacterDetails* details = nullptr;
    const Gacha* gacha = nullptr;
    const BundlePack* bundle = nullptr;
    if (info.Item == eItemCategory::CHARACTERS)
        details = Warehouse::Current().m_CharMasterCollection.GetCharacter(static_cast<eCharacterNames>(info.Subtype1),
                                                                           static_cast<eRarity>(info.Subtype2));
    if (info.Item == eItemCategory::GACHA) gacha = tables.GetGacha(static_cast<GachaType>(info.Subtype1));
    const bool isChoice = info.Item == eItemCategory::CONTAINER;
    if (isChoice || info.Item == eItemCategory::ITEM_BUNDLE)
        bundle =
            tables.m_BundleCollection.Find(&BundlePack::m_eBundleCollectionType,
                                           static_cast<eBundleCollectionType>(isChoice ? info.Value : info.Subtype1));
    objCharacter->SetActive(details != nullptr);
    objContents->SetActive(gacha || bundle);
    objInfo->SetActive(!details && !gacha && !bundle);
    buttonOdds->SetActive(gacha && TellsOdds(*gacha));
    if (details) return LoadCharacter(*details);
    LoadDefault(info);
    if (!hasBonus) objItem->ShowWithoutBonus();
    if (gacha) LoadGacha(*gacha);
    if (bundle) LoadBundle(*bundle);
}

void PanelPopupItemInfo::LoadCharacter(const CharacterDetails& details)
{
    labelTitle->SetText(details.GetNameDisplay());
    objItem->DisableItem();
    objCard->EnableSquad(eSquadState::ALL, details);
    labelClass->SetText(details.GetCharacterClassText());
    ShowNumbers(objCard->Rating(), details.m_MinHealth, details.m_MinDamage);
    labelAbility->SetText(details.GetCharacterInfo());
}

void PanelPopupItemInfo::ShowNumbers(int rating, float health, float power)
{
    objCard->WriteRating(rating);
    labelHealth->SetText(Texts::Fill("{0:n0}", std::ceil(health)));
    labelPower->SetText(Texts::Fill("{0:n0}", std::ceil(power)));
}

/// Returns the line below the title. For a manager, it is the manager's class. For a player's title that requires other
/// titles, it tells how many of them the player has, such as "3/5".
static std::string CaptionOf(const ItemInfo& info)
{
    if (info.Item == eItemCategory::TEAM_MANAGER) {
        const std::string name = EnumText(static_cast<eTeamManagerName>(info.Subtype1));
        const TeamManager* manager = Warehouse::Current().m_TeamManagerCollection.GetTeamManager(name);
        return manager ? TeamManager::GetManagerClassName(manager->m_ManagerClass) : "";
    }
    if (info.Item != eItemCategory::TITLE) return {};
    const Title* title = ItemTables::Current().m_TitleCollection.Find(&Title::m_eTitle, eTitle(info.Subtype1));
    if (!title || !title->m_AssociatedTitle || title->m_AsscociatedCount < 1) return {};
    const int owned = PlayerData::Current().m_inventory->m_ItemsInventory.Count(
        {eItemCategory::TITLE, static_cast<int>(title->m_AssociatedOnTitle)});
    return Text::Format("{0}/{1}", std::min(owned, title->m_AsscociatedCount), title->m_AsscociatedCount);
}

/// Shows how long redraws, which exchange an item from a loot case for another one, can be used: as long as the season
/// pass with which they came.
void PanelPopupItemInfo::LoadTimer(const ItemInfo& info)
{
    const SeasonPass* pass =
        info.Item == eItemCategory::GACHA_REROLL
            ? ItemTables::Current().m_SeasonPassCollection.Find(&SeasonPass::m_eSeasonPassCollectionType,
                                                                static_cast<eSeasonPassType>(info.Subtype1))
            : nullptr;
    const bool ends = pass && pass->m_EndTime >= 0;
    countdown->Object().SetActive(ends);
    if (ends) countdown->Show(pass->m_EndTime, [this] { ClosePopup(true); });
}

void PanelPopupItemInfo::OnButton_Pass() { PanelPopupInfoList::OpenForSeasonPass(); }

void PanelPopupItemInfo::LoadDefault(const ItemInfo& info)
{
    labelTitle->SetText(PanelMenuItemObject::GetTitle(info));
    objItem->InitItem(false);
    objItem->EnableItem(info, false);
    objItem->ToggleInput(false);
    labelInfo->SetText(PanelMenuItemObject::GetDesc(info));
    labelCount->SetText(CaptionOf(info));
    LoadTimer(info);
    buttonPass->SetActive(info.Item == eItemCategory::SEASON_PASS ||
                          info.Item == eItemCategory::SUBSCRIPTION_KRAVIX_PASS);
    // in the store, the player already sees where the item comes from
    const bool isInStore = UIManager::GetStateMenu() == UIManager::MenuState::STORE;
    labelSource->SetText(isInStore ? "" : PanelMenuItemObject::GetSource(info));
}

// --- The contents

std::vector<PanelPopupItemInfo::Content> PanelPopupItemInfo::ContentsOf(const Gacha& gacha)
{
    std::vector<Content> contents;
    for (const ItemInfo& item : gacha.GetGachaInfo(PlayerData::Level())) contents.push_back({item});
    if (!TellsOdds(gacha)) return contents;
    for (const GachaItemInfoGroup& group : gacha.GetGachaProbabilityInfo(PlayerData::Level()))
        for (const GachaItemInfo& told : group.Info)
            for (Content& content : contents)
                if (!group.Featured && content.item == told.Info && content.item.Value == told.Info.Value &&
                    content.item.Quantity == told.Info.Quantity)
                    content.chance += told.Probability;
    return contents;
}

std::string PanelPopupItemInfo::ContentsCaption(const Gacha& gacha, size_t count)
{
    // how many of the case's items the player can choose from; 0: all of them
    const int offered = gacha.m_Picker ? 0 : gacha.m_OptionCount;
    if (gacha.IsChosenFrom() && offered > 0 && offered < static_cast<int>(count))
        return Texts::Format("k_POP_ITEM_CONTENTS_CHOICE", offered, count);
    if (gacha.IsChosenFrom()) return Texts::Get("k_POP_ITEM_CONTENTS_PICKER");
    return count > 1 ? Texts::Format("k_POP_ITEM_CONTENTS_ONE", count) : Texts::Get("k_POP_ITEM_CONTENTS_MIN");
}

void PanelPopupItemInfo::LoadGacha(const Gacha& gacha)
{
    std::vector<Content> items = ContentsOf(LootOpening::CaseForPlayer(gacha));
    labelContentsGacha->SetText(ContentsCaption(gacha, items.size()));
    LoadContents(std::move(items));
}

void PanelPopupItemInfo::OnButton_Odds()
{
    const ItemInfo* info = objItem->Info();
    const Gacha* gacha = info ? ItemTables::Current().GetGacha(static_cast<GachaType>(info->Subtype1)) : nullptr;
    if (gacha) OnShowOdds(*gacha);
}

void PanelPopupItemInfo::LoadBundle(const BundlePack& bundle)
{
    labelContentsGacha->SetText(Texts::Get("k_POP_ITEM_CONTENTS_MIN"));
    std::vector<Content> items;
    for (const GachaItem& item : bundle.m_BundleItems) items.push_back({ItemInfo(item)});
    LoadContents(std::move(items));
}

void PanelPopupItemInfo::LoadContents(std::vector<Content> contents)
{
    std::ranges::stable_sort(contents,
                             [](const auto& a, const auto& b) { return ItemInfo::Compare(a.item, b.item) < 0; });
    std::vector<ItemInfo> items;
    for (const Content& content : contents) items.push_back(content.item);
    _contents.Show(*gridContents, *labelPageNo, std::move(items),
                   [contents = std::move(contents)](PanelMenuItemObject& tile, size_t place) {
                       if (contents[place].chance > 0.0f) tile.ShowChance(contents[place].chance);
                   });
    for (const Ref<SceneObject>& button : {widgetContentPrev, widgetContentNext})
        button->SetActive(_contents.PageCount() > 1);
    _contentTimer = TIME_CONTENTS;
}

void PanelPopupItemInfo::TurnPage(int by)
{
    _contents.TurnPages(by);
    _contentTimer = TIME_CONTENTS;
}

void PanelPopupItemInfo::OnFrame()
{
    if (_contents.PageCount() > 1 && (_contentTimer -= Time::Delta()) <= 0.0f) OnButton_Next();
}
