// The vault: the player's loot cases, everything that he owns besides wrestlers, and what he had no room for. Cases
// open on the stage behind, which tells here what it shows.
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

/// Its tabs. One without anything in it is hidden.
NAMED_ENUM(eLootState, NONE = -1, GACHA, COLLECTIONS, GACHA_SHARDS, INVENTORY, STASH)
/// What a tab with cases shows: all of them, or those that can be opened, before the vault.
NAMED_ENUM(eLootGachaState, NONE = -1, LIST, CLAIM)

class PanelMenuLoot : public PanelBase
{
public:
    // --- What the stage tells

    /// It opens cases before the player's eyes, until he has seen all that was in them; then null.
    static void SetOpener(Component* stage);
    static bool IsOpening() { return _opener != nullptr; }
    /// Cases begin to open, or have been opened: whoever hears it, first or last, finds the same when he asks.
    [[clang::no_destroy]] static inline constinit Event<bool> OnLootOpenedToggleEvent;
    /// A wrestler has come out of one; the next tap resets it.
    [[clang::no_destroy]] static inline constinit Event<const GachaItem&> OnLootOpenedEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnLootOpenedResetEvent;
    /// Whoever hears it says once whether the player wants to draw again.
    [[clang::no_destroy]] static inline constinit Event<const ItemInfo&, const std::function<void(bool)>&>
        OnAttemptLootRerollEvent;
    /// A tap does something.
    [[clang::no_destroy]] static inline constinit Event<bool> OnShowTapToStopEvent;

    /// All that came out of them, when he has seen it.
    [[clang::no_destroy]] static inline constinit Event<const std::vector<GachaItem>&> ShowOfferOnLootOpenEvent;

    // --- What tiles ask for

    [[clang::no_destroy]] static inline constinit Event<GachaType> OnAttemptLootClaimEvent;
    /// The player went elsewhere while a free case was being opened.
    static bool HasLeftFreeCase();

    Ref<SceneObject> panelGachaList;
    Ref<ScrollView> scrollGacha;
    Ref<UIListWrap> wrapGachaList;
    Ref<PanelMenuLootItems> panelItems;
    Ref<SceneObject> buttonOpenAll; // with several to open
    Ref<PanelMenuLootClaim> panelGachaClaim;
    Ref<PanelMenuLootOpen> panelGachaOpen;
    Ref<PanelMenuLootReroll> panelGachaReroll;

    /// The player's cases.
    static LootCases& Cases();
    /// Opens the vault at one of its tabs; with NONE, where the player was.
    static void ShowLoot(eLootState newState);
    /// Opens one of the player's cases there, or leaves that to him; afterwards he comes back to where he was. False
    /// where he has none that opens.
    static bool ShowLootClaim(GachaType gacha, bool opensIt = true);
    /// While he is before the vault.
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
    /// Of collections he may want to see some only.
    void FilterGachaList(std::vector<const Gacha*>& list) const;
    void WrapGachaList(int row, int index);

    void OnAttemptLootClaim(GachaType gacha);
    void EnterClaim(GachaType gacha, bool opensAll, bool opensIt = true);
    void LeaveClaim();
    void OnLootOpenToggle(bool isOpening);
    void ShowOfferOnLootOpen(const std::vector<GachaItem>& items);

    static inline auto& _opener = *new Ref<Component>;
    eLootState m_state = eLootState::GACHA;
    bool m_isTabChosen = false; // by whoever leads here
    eLootGachaState m_stateGacha = eLootGachaState::LIST;
    GachaType m_gachaClaim = GachaType::MAX; // MAX: every kind
    bool m_isFromElsewhere = false;          // he came for one case: back leads past the list
    Ref<PanelMenuFilterObject> filterGachaObj;
    FilterSortMap filterSortGacha;
    FilterTypeMap filterTypesGacha;
    std::vector<const Gacha*> m_gachaList;
    std::vector<Ref<PanelMenuLootGachaObject>> m_gachaObjects;
    float m_gachaTimer = 0.0f; // seconds until the tiles show more of what is in them
};
