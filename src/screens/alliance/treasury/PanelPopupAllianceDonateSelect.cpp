#include "screens/alliance/treasury/PanelPopupAllianceDonateSelect.h"

#include "backend/QV_User.h"
#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/text/Markup.h"
#include "game/GameManager.h"
#include "items/ItemInfo.h"
#include "player/PlayerData.h"
#include "player/PlayerProfileData.h"
#include "social/alliance/AllianceManager.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PriceTag.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelPopupAllianceDonateSelect);

void PanelPopupAllianceDonateSelect::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTo, scrollItems, gridItems, buttonSelect, priceCost,
            &PanelPopupAllianceDonateSelect::OnButton_Select);
    SKIPPED(f, m_member, m_items, m_chosen);
}

bool PanelPopupAllianceDonateSelect::CanSend()
{
    AllianceManager* alliance = AllianceManager::Instance();
    return alliance && alliance->DonationData().CanShowGifting() && alliance->DonationData().DonorConfig_.MaxGifts != 0;
}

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

/// From which he may send it; 0 where something else is missing.
static int64_t MissingLevel(const ItemRequestData& band)
{
    constexpr int byLevel = 1;
    return band.DonationFilter == byLevel && PlayerData::Level() < band.MinValue ? band.MinValue : 0;
}

/// What he can't send yet comes last, and dark.
void PanelPopupAllianceDonateSelect::ShowPopup(const std::shared_ptr<const QV_User>& member)
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    m_member = member;
    labelTo->SetText(Texts::Format("k_ALLIANCE_GIFT_TO", Markup::Escape(member->name)));
    std::vector<RewardItem> later;
    std::vector<int64_t> levels; // of those
    for (const ItemRequestData& band : Donations::Load().GetDonationRequestItems()) {
        for (const ItemRequest& request : band.ItemRequests)
            (CanSelect(band) ? m_items : later).push_back(request.Item);
        levels.resize(later.size(), MissingLevel(band));
    }
    const size_t open = m_items.size();
    const auto tiles = Rows::For<PanelMenuItemObject>(*gridItems, "03_UI_Assets/Prefabs/Menu/PanelMenuItemObject",
                                                      open + later.size());
    for (size_t i = 0; i < tiles.size(); ++i) {
        RewardItem one = i < open ? m_items[i] : later[i - open];
        one.m_quantity = 1;
        tiles[i]->InitItem(false);
        tiles[i]->EnableItem(ItemInfo(one), false);
        tiles[i]->SetInactive(i >= open);
        if (i < open)
            tiles[i]->OnSelect = [this, i] { Choose(i); };
        else if (const int64_t level = levels[i - open]; level > 0)
            tiles[i]->ShowLevel(level);
    }
    gridItems->Reposition();
    scrollItems->ResetPosition();
    buttonSelect->SetActive(open > 0);
    if (open > 0) Choose(0);
}

void PanelPopupAllianceDonateSelect::Choose(size_t item)
{
    m_chosen = item;
    const auto tiles = gridItems->Object().GetAllInChildren<PanelMenuItemObject>(true);
    for (size_t i = 0; i < tiles.size(); ++i) tiles[i]->ToggleSpriteSelected(i == item);
    priceCost->Show(static_cast<eCurrency>(m_items[item].XpLevelRequired), m_items[item].m_quantity);
}

void PanelPopupAllianceDonateSelect::OnButton_Select()
{
    const RewardItem item = m_items[m_chosen];
    const Currency price{static_cast<eCurrency>(item.XpLevelRequired), static_cast<float>(item.m_quantity)};
    const auto member = m_member;
    ClosePopup(true);
    AllianceManager::Instance()->SendGift(member, item, price);
}
