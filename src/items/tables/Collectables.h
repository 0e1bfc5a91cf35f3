// The data of titles, icons, badges and bundles.
#pragma once

#include "engine/base/Color.h"
#include "items/GachaItem.h"
#include "items/StoreItem.h"
#include "items/kinds/eBasketCollectionType.h"
#include "items/kinds/eBundleCollectionType.h"
#include "items/kinds/eProfileIcon.h"
#include "items/kinds/eTitle.h"
#include "items/kinds/eTitleRarity.h"

#include <cstdint>
#include <string>
#include <vector>

/// An honour that is shown below the player's name.
class Title : public StoreItem
{
public:
    Title() : StoreItem(eItemCategory::TITLE) {}

    std::string GetName() const;
    std::string GetRarityName() const;
    Color GetColor() const;
    // returns the colour of the title's rarity as a tag for texts, such as "[C1C1C1]"
    std::string GetRarityColor() const;
    std::string GetTitleIcon() const;
    void Describe(Fields& f);

    eTitle m_eTitle = eTitle::NONE;
    eTitleRarity m_TitleRarity = eTitleRarity::COMMON;
    bool m_ShowOnlyWhenEarned = false;
    bool m_IsVisible = true;
    // If `m_AssociatedTitle` is set, the player gets this title automatically after earning the title
    // `m_AssociatedOnTitle` as often as `m_AsscociatedCount` says.
    bool m_AssociatedTitle = false;
    eTitle m_AssociatedOnTitle = eTitle::NONE;
    int m_AsscociatedCount = 0;
};

class ProfileIcon : public StoreItem
{
public:
    ProfileIcon() : StoreItem(eItemCategory::PROFILE_ICONS) {}
    void Describe(Fields& f);

    eProfileIcon m_eProfileIcon = eProfileIcon::NONE;
    std::string m_IconPath;
};

struct BadgeData
{
    std::string name;
    int type = 0;                          // number by which a player's badge refers to this record, from 1 to 10
    int64_t expiryTimeSeconds = 2'592'000; // seconds for which a player keeps the badge; 0: for ever

    void Describe(Fields& f);
};

/// A prize of a sponsor, which the game shows but doesn't give.
struct SponsorRwdItem
{
    int m_eItemID = 0;
    std::string m_Icon; // the prize's picture: name of a texture, or a web address
    std::string m_RwdText;

    void Describe(Fields& f);
};

/// Several items that are sold and given together.
class BundlePack : public StoreItem
{
public:
    BundlePack() : StoreItem(eItemCategory::ITEM_BUNDLE) {}
    void Describe(Fields& f);

    eBundleCollectionType m_eBundleCollectionType{};
    std::vector<GachaItem> m_BundleItems;
};

/// Products that are offered together, each with its own price.
class BasketItem : public StoreItem
{
public:
    BasketItem() : StoreItem(eItemCategory::BASKET) {}
    void Describe(Fields& f);

    eBasketCollectionType m_eBasketCollectionType = eBasketCollectionType::NONE;
    std::vector<std::string> m_BItemIDs; // ids of the products that are offered together
};
