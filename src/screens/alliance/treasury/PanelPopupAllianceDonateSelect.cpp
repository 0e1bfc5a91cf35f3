/*
 * Offers gifts for another member, in groups that each ask for a range of experience, level or
 * loyalty. `ShowPopup` shows all groups, but only the gifts of those that the player qualifies for
 * are kept in `m_gifts` and react to a tap. `Choose` marks one gift and shows its description and
 * price; `OnButton_Select` sends the marked one.
 */
#include "screens/alliance/treasury/PanelPopupAllianceDonateSelect.h"

#include "backend/QV_User.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/text/Markup.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "player/profile/PlayerProfileData.h"
#include "screens/alliance/treasury/PanelPopupAllianceDonateSelectGroupObject.h"
#include "social/alliance/AllianceManager.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PriceTag.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelPopupAllianceDonateSelect);

void PanelPopupAllianceDonateSelect::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTo, labelGift, scrollItems, tableItems, buttonSelect, priceCost,
            &PanelPopupAllianceDonateSelect::OnButton_Select);
    SKIPPED(f, m_member, m_gifts, m_chosen);
}

bool PanelPopupAllianceDonateSelect::CanSend()
{
    AllianceManager* alliance = AllianceManager::Instance();
    // Any `MaxGifts` other than 0 allows gifts, even a negative one.
    return alliance && alliance->DonationData().CanShowGifting() && alliance->DonationData().DonorConfig_.MaxGifts != 0;
}

// Whether the player's value lies in the group's range, both ends included. `DonationFilter` is an
// index into `values`, whose order must match the titles in
// PanelPopupAllianceDonateSelectGroupObject. With filter 1, a minimum of 5 and a maximum of 9,
// levels 5 to 9 qualify; a negative maximum means no upper end. An unknown filter locks the group.
bool PanelPopupAllianceDonateSelect::CanSelect(const ItemRequestData& band)
{
    const XpLevels& levels = PlayerData::Current().m_XpLevels;
    const auto* profile = GameManager::Manager<PlayerProfileData>();
    const int64_t values[] = {static_cast<int64_t>(levels.m_CurrentXp), levels.m_CurrentXpLevel,
                              profile ? profile->AllianceLoyaltyEarned : 0};
    if (band.DonationFilter < 0 || band.DonationFilter >= static_cast<int>(std::size(values))) return false;
    const int64_t value = values[band.DonationFilter];
    return value >= band.MinValue && (band.MaxValue < 0 || value <= band.MaxValue);
}

void PanelPopupAllianceDonateSelect::ShowPopup(const std::shared_ptr<const QV_User>& member)
{
    m_member = member;
    // The name is escaped so that characters in it aren't taken for markup of the label.
    labelTo->SetText(Texts::Format("k_ALLIANCE_GIFT_TO", Markup::Escape(member->name)));
    const std::vector<ItemRequestData> bands = Donations::Load().GetDonationRequestItems();
    const auto groups = Rows::MakeRows<PanelPopupAllianceDonateSelectGroupObject>(
        tableItems->Object(), "03_UI_Assets/Prefabs/Popup/PanelPopupAllianceDonateSelectGroupObject", bands.size());
    for (size_t i = 0; i < groups.size(); ++i) {
        const bool canSelect = CanSelect(bands[i]);
        const auto tiles = groups[i]->EnableGroup(bands[i], canSelect);
        // The tiles of a locked group stay visible but get no handler.
        for (size_t gift = 0; canSelect && gift < tiles.size(); ++gift) {
            // The gift's place is read before it is added, so it equals its index: with two gifts
            // stored, the next one gets 2.
            tiles[gift]->OnSelect = [this, place = m_gifts.size()] { Choose(place); };
            m_gifts.push_back({bands[i].ItemRequests[gift].Item, *tiles[gift]});
        }
    }
    tableItems->Reposition();
    scrollItems->ResetPosition();
    // Without a gift to send, the button is hidden, since `OnButton_Select` needs a valid
    // `m_chosen`.
    buttonSelect->SetActive(!m_gifts.empty());
    if (!m_gifts.empty()) Choose(0);
}

void PanelPopupAllianceDonateSelect::Choose(size_t gift)
{
    // The old tile is cleared before the new one is marked. The other way round, choosing the same
    // gift again would leave it unmarked, as with the first `Choose(0)`.
    m_gifts[m_chosen].tile->ToggleSpriteSelected(false);
    m_chosen = gift;
    m_gifts[gift].tile->ToggleSpriteSelected(true);
    const ItemInfo info(m_gifts[gift].item);
    labelGift->SetText(PanelMenuItemObject::GetTitle(info) + "\n" + PanelMenuItemObject::GetDesc(info));
    priceCost->Show(static_cast<eCurrency>(m_gifts[gift].item.XpLevelRequired), m_gifts[gift].item.m_quantity);
}

void PanelPopupAllianceDonateSelect::OnButton_Select()
{
    // Gift, price and member are copied before the popup closes, so the call below doesn't depend
    // on its fields.
    const RewardItem item = m_gifts[m_chosen].item;
    const Currency price{static_cast<eCurrency>(item.XpLevelRequired), static_cast<float>(item.m_quantity)};
    const auto member = m_member;
    ClosePopup(true);
    AllianceManager::Instance()->SendGift(member, item, price);
}
