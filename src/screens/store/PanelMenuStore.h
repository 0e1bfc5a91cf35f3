// What the player can buy: a tab for each section of the catalogue that has something for him, and in it groups of
// products side by side.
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
    /// Where the first such thing is sold. Any of its kind: -1.
    static void ShowStoreCategory(eItemCategory category, int subType);
    /// Where that product stands, with a closer look at it if wanted; at the offers where there is no such thing.
    static void ShowStoreProduct(const std::string& productID, bool isClose = true);

    // --- For whoever shows a product, wherever that is

    /// The closer look that suits it.
    static void OnStoreAttemptInfo(const StoreDataItem& product);
    /// At the price that the player has seen. He is told what keeps him from it, and what he has got.
    static void OnStoreAttemptPurchase(const StoreDataItem& product, int count, const Currency& cost);
    /// One for which he has watched a video.
    static void OnStoreEarned(const StoreDataItem& product);
    /// One product, or several of which he takes one.
    static void OnOffer(const std::vector<StoreDataItem>& products);
    /// How many things are there only for a time that he hasn't looked at since the game started, and what is free.
    static int GetNavBadge();

    Ref<ScrollView> scrollGroups;
    Ref<SceneObject> objGroups, objGuest;

    void Describe(Fields& f) override;
    void OnFrame() override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    /// What of a product changes by itself, and asks for the shelves to be filled anew.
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

    std::vector<size_t> m_sections;   // of the catalogue, one for each tab
    size_t _state = 0;                // the section
    std::optional<size_t> _statePrev; // from which a link in the store has led here
    std::vector<Ref<PanelMenuStoreGroupObject>> groupObjects;
    std::vector<Shown> m_shown;
    float m_untilCheck = 0.0f;
};
