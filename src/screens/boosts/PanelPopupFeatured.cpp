/*
 * Shows groups of bonuses, each with a text and the items it applies to, and optionally a button
 * that leads to a store offer. The two derived popups only translate their own kind of data into
 * groups; Load in the base class then builds the rows. The offer is kept as an id and looked up
 * whenever it is needed.
 */
#include "screens/boosts/PanelPopupFeatured.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/ItemInfo.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/managers/TeamManager.h"
#include "screens/boosts/PanelPopupFeaturedObject.h"
#include "screens/store/PanelMenuStore.h"
#include "shop/StoreDataManager.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelPopupFeaturedSuperstar);
LISTED_COMPONENT(PanelPopupFeaturedManager);

void PanelPopupFeatured::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelFeature, scrollPanel, gridFeaturedSuperstar, buttonOffer, &PanelPopupFeatured::OnButton_Offer);
    SKIPPED(f, m_offer);
}

// Null has three causes: an empty id, a product the store doesn't know, and one that isn't valid
// at the moment.
const StoreDataItem* PanelPopupFeatured::OfferOf(const std::string& id)
{
    const StoreDataItem* offer = id.empty() ? nullptr : StoreDataManager::Current().GetStoreDataItem(id);
    return offer && offer->GetItemValid() ? offer : nullptr;
}

void PanelPopupFeatured::Load(const std::string& caption, const std::vector<Group>& groups, const std::string& offerId)
{
    m_offer = offerId;
    labelFeature->SetText(caption);
    // There is one row for each group, in the same order, so a single index serves both.
    const auto rows = Rows::MakeRows<PanelPopupFeaturedObject>(
        *gridFeaturedSuperstar, "03_UI_Assets/Prefabs/Popup/PanelPopupFeaturedObject", groups.size());
    for (size_t i = 0; i < groups.size(); ++i) rows[i]->LoadGroup(groups[i].text, groups[i].items);
    buttonOffer->SetActive(OfferOf(offerId) != nullptr);
    gridFeaturedSuperstar->Reposition();
    scrollPanel->InvalidateBounds();
    scrollPanel->ResetPosition();
}

void PanelPopupFeatured::OnButton_Offer()
{
    // Looked up again, since the offer may have ended while the popup was open. In that case the
    // press does nothing, as it does while the popup is in transition.
    const StoreDataItem* offer = OfferOf(m_offer);
    if (offer && !GetInTransition()) PanelMenuStore::OnStoreAttemptInfo(*offer);
}

void PanelPopupFeaturedSuperstar::ShowPopup(const FeaturedCharacters& featured, const std::string& offerId)
{
    const CharMasterCollection& roster = Warehouse::Current().m_CharMasterCollection;
    std::vector<Group> groups;
    for (const CharacterBonus& bonus : featured.featureBonusLst) {
        // Each bonus gets its own group, for instance one for 50 points and one for 20. The group
        // is added before its wrestlers are checked, so its text appears even if none of them is
        // known here.
        Group& group = groups.emplace_back(Texts::Format("k_SUPERSTAR_BONUSES_MSG", bonus.BonusPoint));
        // The lists belong together by index. If their lengths differ, the surplus is ignored:
        // three characters with two rarities give two items.
        for (size_t i = 0; i < std::min(bonus.eCharacterLst.size(), bonus.eRarityLst.size()); ++i)
            // a server's list may contain wrestlers whom this version lacks
            if (roster.GetCharacter(bonus.eCharacterLst[i], bonus.eRarityLst[i]))
                group.items.emplace_back(eItemCategory::CHARACTERS, static_cast<int>(bonus.eCharacterLst[i]),
                                         static_cast<int>(bonus.eRarityLst[i]), 0, 0);
    }
    Load(Texts::Get("k_FEATURED_SUPERSTAR_BONUSES"), groups, offerId);
}

/// Lists the managers who bring more points. A manager can bring points by his name, his rank and his class, which are
/// added up.
void PanelPopupFeaturedManager::ShowPopup(const FeaturedManager& featured)
{
    std::vector<Group> groups;
    // A bonus for a named manager has exactly one item, the manager.
    for (const auto& [manager, points] : featured.m_ManagerBonus)
        groups.push_back({Texts::Format("k_SUPERSTAR_BONUSES_MSG", points),
                          {{eItemCategory::TEAM_MANAGER, static_cast<int>(manager), -1, 0, 0}}});
    // Bonuses for a rank or class fit many managers, so these groups name the rank or class in
    // their text and have no items.
    const auto add = [&](const std::string& name, int points) {
        groups.push_back({Texts::Format("k_ALLIANCE_MGR_BONUS_MSG", name, points), {}});
    };
    // The text's key is built from the rank, so every rank that can bring a bonus needs a text
    // under "k_MGR_STATE_".
    for (const auto& [rank, points] : featured.m_ManagerRankBonus)
        add(Texts::Get("k_MGR_STATE_" + EnumText(rank)), points);
    for (const auto& [type, points] : featured.m_ManagerClassBonus) add(TeamManager::GetManagerClassName(type), points);
    // Managers come without an offer, so the empty id hides the button.
    Load(Texts::Get("k_ALLIANCE_MANAGER_BONUS_POPUP_MSG"), groups, {});
}
