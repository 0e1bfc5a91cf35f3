// The store. It has a tab for each section of the catalogue that contains something for the player. A section shows
// groups of products side by side.
#pragma once

#include "shop/StoreDataItem.h"
#include "ui/framework/PanelBase.h"

#include <functional>
#include <string>
#include <vector>

class PanelMenuStoreGroupObject;
class ScrollView;
enum class eItemCategory : int;

class PanelMenuStore : public PanelBase
{
public:
    /// Opens the store at one of the catalogue's sections.
    static void ShowStoreTab(size_t section);
    /// Opens the store at the first product of this category and kind; `subType` -1: any kind.
    static void ShowStoreCategory(eItemCategory category, int subType);
    /// Opens the store at this product, or at the offers if there is no such product. `isClose`: also opens the
    /// product's details.
    static void ShowStoreProduct(const std::string& productID, bool isClose = true);

    // --- For all screens that show products

    /// Opens the popup with the product's details.
    static void OnStoreAttemptInfo(const StoreDataItem& product);
    /// Buys a product at the price `cost`, which the player has seen. A popup tells what the player has got, or why the
    /// purchase isn't possible.
    static void OnStoreAttemptPurchase(const StoreDataItem& product, int count, const Currency& cost);
    /// Gives the player a product for watching a video.
    static void OnStoreEarned(const StoreDataItem& product);
    /// Opens a popup with an offer: one product, or a choice of several.
    static void OnOffer(const std::vector<StoreDataItem>& products);
    /// The number that is shown on the button to the store: temporary offers that the player hasn't seen yet, and free
    /// products.
    static int GetNavBadge();

    Ref<ScrollView> scrollGroups;
    Ref<SceneObject> objGroups, objGuest, objFriends;

    void Describe(Fields& f) override;
    void OnFrame() override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    /// Those properties of a product whose change requires filling the shelves again.
    struct Shown
    {
        std::string id;
        StoreDataItem::Sale sale;
        std::optional<int> left;
        int64_t until = 0;

        bool operator==(const Shown&) const = default;
    };

    void OnStoreBack();
    void ShowSection(size_t section);
    void LoadNav();
    void ChangeState(size_t section);
    void LoadGroups();
    void Refresh();
    void RefreshGroup(const std::function<bool(const StoreDataItem&)>& isWanted);
    std::vector<Shown> WhatIsShown() const;

    std::vector<size_t> m_sections;   // the catalogue's section of each tab
    size_t _state = 0;                // the section that is shown
    std::optional<size_t> _statePrev; // the section from which a link in the store has led here
    std::vector<Ref<PanelMenuStoreGroupObject>> groupObjects;
    std::vector<Shown> m_shown;
    float m_untilCheck = 0.0f;
};
