/*
 * Turns a title's enumerators into what players see, and lists the members of titles, icons,
 * badges and bundles for `Fields`. Names are looked up as texts whose keys are built from the
 * enumerators' names, while colour and icon come from one table indexed by rarity.
 */
#include "items/tables/Collectables.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"

#include <array>

namespace {

struct RarityLook
{
    const char *color, *icon;
};
/// The colour and icon for titles of each rarity, from COMMON on. Titles without a rarity look like common ones.
constexpr std::array<RarityLook, 5> looks{{{"C1C1C1", "TitleCommon"},
                                           {"79D9F0", "TitleUncommon"},
                                           {"FD7616", "TitleRare"},
                                           {"B46AFF", "TitleEpic"},
                                           {"FFB601", "TitleLegend"}}};
const RarityLook& LookOf(eTitleRarity rarity)
{
    // NONE is -1, which becomes a huge unsigned index and so falls back to entry 0, the look of
    // COMMON.
    auto index = static_cast<size_t>(rarity);
    return looks[index < looks.size() ? index : 0];
}

}

std::string Title::GetName() const { return Texts::Get("k_" + EnumText(m_eTitle)); }
// EPIC, for example, looks up "k_RARITY_EPIC". Unlike the look, the name has no fallback to COMMON
// here: NONE asks for "k_RARITY_NONE".
std::string Title::GetRarityName() const { return Texts::Get("k_RARITY_" + EnumText(m_TitleRarity)); }
Color Title::GetColor() const { return Color::Parse(LookOf(m_TitleRarity).color).value_or(Color()); }
// Starting from a std::string makes + join texts; two plain character pointers couldn't be added.
std::string Title::GetRarityColor() const { return std::string("[") + LookOf(m_TitleRarity).color + "]"; }
std::string Title::GetTitleIcon() const { return LookOf(m_TitleRarity).icon; }

void Title::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_eTitle, m_TitleRarity, m_ShowOnlyWhenEarned, m_IsVisible, m_AssociatedTitle, m_AssociatedOnTitle,
            m_AsscociatedCount);
}
void ProfileIcon::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_eProfileIcon, m_IconPath);
}
// Badges and sponsor prizes aren't store items, so they have no inherited members to describe
// first.
void BadgeData::Describe(Fields& f) { MEMBERS(f, name, type, expiryTimeSeconds); }
void SponsorRwdItem::Describe(Fields& f) { MEMBERS(f, m_eItemID, m_Icon, m_RwdText); }
void BundlePack::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_eBundleCollectionType, m_BundleItems);
}
void BasketItem::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_eBasketCollectionType, m_BItemIDs);
}
