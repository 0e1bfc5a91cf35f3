/*
 * Shows one group of gifts under a title that states its condition. The popup decides whether the
 * group is open and passes that in; the group only darkens its tiles and returns them, so that the
 * popup can attach its handlers.
 */
#include "screens/alliance/treasury/PanelPopupAllianceDonateSelectGroupObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/ItemInfo.h"
#include "player/Donations.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelPopupAllianceDonateSelectGroupObject);

void PanelPopupAllianceDonateSelectGroupObject::Describe(Fields& f) { MEMBERS(f, labelTitle, gridGroup); }

static std::string TitleOf(const ItemRequestData& band)
{
    // In the order of the values in `PanelPopupAllianceDonateSelect::CanSelect`; change both
    // together.
    constexpr const char* filters[] = {"k_XP", "k_LEVEL", "k_TOTAL_LOYALTY"};
    // A negative filter becomes a huge number here, so the one comparison below catches it too.
    // The title is then empty.
    const auto filter = static_cast<size_t>(band.DonationFilter);
    if (filter >= std::size(filters)) return {};
    // Filter 1 with the range 5 to 9 uses "k_LEVEL_FROM_TO"; with a negative maximum it uses
    // "k_LEVEL_FROM_ABOVE" and names just the 5.
    return band.MaxValue < 0 ? Texts::Format(std::string(filters[filter]) + "_FROM_ABOVE", band.MinValue)
                             : Texts::Format(std::string(filters[filter]) + "_FROM_TO", band.MinValue, band.MaxValue);
}

std::vector<PanelMenuItemObject*> PanelPopupAllianceDonateSelectGroupObject::EnableGroup(const ItemRequestData& band,
                                                                                         bool canSelect)
{
    labelTitle->SetText(TitleOf(band));
    std::vector<ItemInfo> gifts;
    for (const ItemRequest& request : band.ItemRequests) {
        // Changes a copy, since the popup still reads the price from the group itself.
        RewardItem one = request.Item;
        // the tile shows one piece, which the player gives; in the request, `m_quantity` is the piece's price
        one.m_quantity = 1;
        gifts.emplace_back(one);
    }
    PanelMenuItemObject::ShowAll(*gridGroup, gifts);
    auto tiles = gridGroup->Object().GetAllInChildren<PanelMenuItemObject>();
    for (PanelMenuItemObject* tile : tiles) tile->SetInactive(!canSelect);
    return tiles;
}
