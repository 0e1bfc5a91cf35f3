// The loot screen: the player's loot cases, everything that the player owns besides wrestlers, and the stash, where
// items wait until the player has room for them. Cases open on the stage behind, which reports its progress here.
#pragma once

#include "engine/base/NamedEnum.h"

#include "items/kinds/GachaType.h"
#include "ui/framework/PanelBase.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/filter/FilterChoice.h"

#include <functional>
#include <vector>

class Gacha;
class GachaItem;
class ItemInfo;
class LootCases;
class PanelMenuFilterObject;
class PanelMenuLootClaim;
class PanelMenuLootGachaObject;
class PanelMenuLootItems;
class PanelMenuLootOpen;
class PanelMenuLootReroll;
class ScrollView;
class UIListWrap;

/// The tabs. Empty ones are hidden.
NAMED_ENUM(eLootState, NONE = -1, GACHA, COLLECTIONS, GACHA_SHARDS, INVENTORY, STASH)
/// LIST: all cases of a tab; CLAIM: the vault, with the cases that can be opened.
NAMED_ENUM(eLootGachaState, NONE = -1, LIST, CLAIM)

class PanelMenuLoot : public PanelBase
{
public:
    // --- Events from the stage

    /// Names the component that opens cases. The stage passes itself when it begins, and null when the player has seen
    /// all the loot.
    static void SetOpener(Component* stage);
    static bool IsOpening() { return _opener != nullptr; }
    /// Raised when cases begin to open (true) and when all are opened (false). IsOpening() has changed by then.
    [[clang::no_destroy]] static inline constinit Event<bool> OnLootOpenedToggleEvent;
    /// Raised when a wrestler comes out of a case. The next tap raises OnLootOpenedResetEvent.
    [[clang::no_destroy]] static inline constinit Event<const GachaItem&> OnLootOpenedEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnLootOpenedResetEvent;
    /// Asks whether the player wants another random item from the case instead of this one. The listener calls the
    /// function once with the answer.
    [[clang::no_destroy]] static inline constinit Event<const ItemInfo&, const std::function<void(bool)>&>
        OnAttemptLootRerollEvent;
    /// Raised when the stage begins to wait for a tap, which stops the reel or leads on (true), and when it ceases to
    /// wait (false).
    [[clang::no_destroy]] static inline constinit Event<bool> OnShowTapToStopEvent;

    /// Raised with all the loot when the player has seen it.
    [[clang::no_destroy]] static inline constinit Event<const std::vector<GachaItem>&> ShowOfferOnLootOpenEvent;

    // --- Requests from tiles

    [[clang::no_destroy]] static inline constinit Event<GachaType> OnAttemptLootClaimEvent;
    /// Whether the player left the screen while the vault showed a free case (hourly or daily).
    static bool HasLeftFreeCase();

    Ref<SceneObject> panelGachaList;
    Ref<SceneObject> objGuests; // wrestlers at the sides of a short list
    Ref<ScrollView> scrollGacha;
    Ref<UIListWrap> wrapGachaList;
    Ref<PanelMenuLootItems> panelItems;
    Ref<SceneObject> buttonOpenAll; // shown if there are several cases to open
    Ref<PanelMenuLootClaim> panelGachaClaim;
    Ref<PanelMenuLootOpen> panelGachaOpen;
    Ref<PanelMenuLootReroll> panelGachaReroll;

    /// The player's cases.
    static LootCases& Cases();
    /// Opens the screen on a tab; NONE: the last one.
    static void ShowLoot(eLootState newState);
    /// Shows the vault with the player's cases of this kind, and opens one if `opensIt` is set. The back button then
    /// returns to the previous screen. False if the player has no such case.
    static bool ShowLootClaim(GachaType gacha, bool opensIt = true);
    /// The button that opens a case; null unless the vault is shown.
    SceneObject* GetOpenButton() const;
    eLootState State() const { return m_state; }
    eLootGachaState GachaState() const { return m_stateGacha; }

    void Describe(Fields& f) override;
    void OnFrame() override;
    void OnButton_OpenAll();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;
    void RegisterListeners() override;

private:
    void FitWindow();
    using MenuState = UIManager::MenuState;

    void OnLootBack();
    void ShowTabs();
    void ShowBadges();
    void ChangeState(eLootState newState);
    void Refresh();
    void LoadGachaList();
    /// Removes the kinds of loot cases that the player has filtered out.
    void FilterGachaList(std::vector<const Gacha*>& list) const;
    void WrapGachaList(int row, int index);

    void OnAttemptLootClaim(GachaType gacha);
    void EnterClaim(GachaType gacha, bool opensAll, bool opensIt = true);
    void LeaveClaim();
    void OnLootOpenToggle(bool isOpening);
    void ShowOfferOnLootOpen(const std::vector<GachaItem>& items);

    static inline auto& _opener = *new Ref<Component>;
    eLootState m_state = eLootState::GACHA;
    bool m_isTabChosen = false; // whether the code that opened the screen has chosen the tab
    eLootGachaState m_stateGacha = eLootGachaState::LIST;
    GachaType m_gachaClaim = GachaType::MAX; // the kind of case at the vault; MAX: all kinds
    // whether the back button skips the list, since the player came from another screen for this case
    bool m_isFromElsewhere = false;
    Ref<PanelMenuFilterObject> filterGachaObj;
    FilterSortMap filterSortGacha;
    FilterTypeMap filterTypesGacha;
    std::vector<const Gacha*> m_gachaList;
    std::vector<Ref<PanelMenuLootGachaObject>> m_gachaObjects;
    float m_gachaTimer = 0.0f; // seconds until the tiles show their next page
};
