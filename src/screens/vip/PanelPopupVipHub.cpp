/*
 * Runs the VIP popup with its three tabs, and decides whether a pass can be offered to the player.
 * Offered() is the common source for the buttons, the daily promotion and the purchase, so these
 * agree on which pass is meant. ShowPopup() prepares the tabs and buttons, then ChangeTab() shows
 * one tab and fills its list. The perks and stages are read from the item tables each time their
 * tab is chosen.
 */
#include "screens/vip/PanelPopupVipHub.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/passes/VipPassManager.h"
#include "screens/store/PanelMenuStore.h"
#include "screens/vip/PanelPopupVipPerkObject.h"
#include "screens/vip/PanelPopupVipStageObject.h"
#include "services/utilities/CoolDown.h"
#include "shop/PlatformStore.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/TabStrip.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/Rows.h"

#include <algorithm>
#include <ranges>

LISTED_COMPONENT(PanelPopupVipHub);

using enum eSubscriptionVipPassType;

// the kinds of passes, each of which has a column
static constexpr std::array kinds{VIP_PASS_BASIC, VIP_PASS_PLUS, VIP_PASS_PREMIUM};

static const VipPassManager& Pass() { return *PlayerData::Current().m_vipPassManager; }

void PanelPopupVipHub::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, tabs, objInfo, objPerk, objStage, gridPerks, objSelection, labelStage, labelVipPoints, stageProgessBar,
            scrollStage, gridStage, ObjBuyButton, ObjUpgradeButton, &PanelPopupVipHub::OnButton_Buy);
}

void PanelPopupVipHub::ShowVipHub(TabType tab) { Popups::Open<PanelPopupVipHub>(tab); }

/// Returns the best pass that the store sells, if it is better than the player's own. Null if there is none, and for
/// beginners.
static const SubscriptionVipPass* Offered()
{
    if (PlayerData::Level() < GameVariables::Instance().PvEEventUnlockLevel) return nullptr;
    const auto& passes = ItemTables::Current().m_subscriptionVipPassCollection;
    // Goes from the best kind down and stops at the player's own. A player with the plus pass is
    // offered premium or nothing, never basic. This needs the enum's values to rise with the worth
    // of the pass, with NONE below them all.
    for (eSubscriptionVipPassType kind : kinds | std::views::reverse) {
        if (kind <= Pass().GetActiveSubscriptionPass_ExtendedToNormal()) return nullptr;
        const SubscriptionVipPass* pass = passes.Find(&SubscriptionVipPass::m_eSubscriptionVipPassType, kind);
        if (pass && pass->m_isActive && !pass->m_OfferId.empty()) return pass;
    }
    return nullptr;
}

bool PanelPopupVipHub::IsPassForSale()
{
    return PlatformStore::Current().IsAvailable() && Pass().GetActiveSubscriptionPass() == NONE && Offered();
}

bool PanelPopupVipHub::ShowVipPromotion()
{
    constexpr CoolDown onceADay{"VIP_POPUP_TIME", 86'400};
    const int64_t now = GameManager::TimeInSeconds();
    // Checked before the cooldown, so that a player who can't be offered a pass yet doesn't use up
    // the day's promotion.
    if (!IsPassForSale() || PlayerData::Level() < RemoteSwitches::Get().LaunchVipPopupLevel) return false;
    if (!onceADay.IsOver(now)) return false;
    // The day starts when the popup is requested, whether or not the player then buys a pass.
    onceADay.Begin(now);
    ShowVipHub();
    return true;
}

void PanelPopupVipHub::ShowPopup(TabType tab)
{
    tabs->Init({"k_HUB_INFO", "k_HUB_PERK", "k_HUB_STAGE"}, [this](int i) { ChangeTab(static_cast<TabType>(i)); });
    const bool hasPass = Pass().GetActiveSubscriptionPass() != NONE;
    // At most one of the two buttons is visible: buying is for players without a pass, upgrading
    // for those with one. Both are hidden if there is nothing better to sell.
    ObjBuyButton->SetActive(!hasPass && Offered());
    ObjUpgradeButton->SetActive(hasPass && Offered());
    ChangeTab(tab);
}

void PanelPopupVipHub::ChangeTab(TabType tab)
{
    // A tooltip belongs to a perk's row, which is hidden when the tab changes.
    PanelTooltip::AttemptHideTooltip();
    tabs->Highlight(static_cast<int>(tab));
    objInfo->SetActive(tab == TabType::INFO);
    objPerk->SetActive(tab == TabType::PERK);
    objStage->SetActive(tab == TabType::STAGE);
    if (tab == TabType::PERK) LoadPerks();
    if (tab == TabType::STAGE) LoadStages();
}

// --- The perks

struct Perk
{
    const char* key;
    // returns 0 if the pass doesn't have the perk, 1 if it simply has it, otherwise the factor by which the perk raises
    // something
    std::function<float(const VipPerks&)> factor;
};

static const std::vector<Perk>& AllPerks()
{
    // For perks that a pass has or lacks: the member pointer is kept in the returned function and
    // read from whichever pass is asked about.
    static const auto simply = [](bool VipPerks::* perk) {
        return [perk](const VipPerks& of) { return of.*perk ? 1.0f : 0.0f; };
    };
    // A multiplier of 1 or less changes nothing for the better, so it counts as a missing perk.
    // Returning 1 unchanged would mean "simply has it" and show a mark: 1.0 gives 0, 1.5 stays
    // 1.5.
    static const auto times = [](float VipPerks::* perk) {
        return [perk](const VipPerks& of) { return of.*perk > 1.0f ? of.*perk : 0.0f; };
    };
    // Built on first use and deliberately never deleted, so the list stays valid until the program
    // ends.
    static const auto& all =
        *new std::vector<Perk>{{"k_VIP_STAGE_REWARDS", simply(&VipPerks::m_VipStageRewards)},
                               {"k_VIP_LOGIN_CALENDAR", simply(&VipPerks::m_VipLoginCalendar)},
                               {"k_VIP_CASH_PAYOUT", times(&VipPerks::m_CashPayoutMultiplier)},
                               {"k_VIP_HUSTLE_PAYOUT", times(&VipPerks::m_HustlePayoutMultiplier)},
                               {"k_VIP_POINTS_PAYOUT", times(&VipPerks::m_VipPointsPayoutMultiplier)},
                               {"k_VIP_EVENT_ACCESS", simply(&VipPerks::m_VipEventAccess)},
                               {"k_VIP_QUEST_ACCESS", simply(&VipPerks::m_VipQuestAccess)},
                               {"k_VIP_VAULT_ACCESS", simply(&VipPerks::m_VipVaultAccess)},
                               {"k_VIP_4_HRS_LOOT", simply(&VipPerks::m_HourlyLootCase)},
                               {"k_VIP_24_HRS_LOOT", simply(&VipPerks::m_DailyLootCase)},
                               {"k_VIP_PLAYER_PROFILE", simply(&VipPerks::m_PlayerProfile)}};
    return all;
}

/// Lists the perks, except those that no pass has.
void PanelPopupVipHub::LoadPerks()
{
    using Factors = std::array<float, PanelPopupVipPerkObject::passes>;
    std::vector<std::pair<const char*, Factors>> shown;
    for (const Perk& perk : AllPerks()) {
        Factors factors{};
        // A kind of pass without an entry in the table keeps the factor 0, as if it lacked the
        // perk. The order of `kinds` sets the order of the columns, here and for the frames below.
        for (size_t i = 0; i < kinds.size(); ++i)
            if (const VipPerks* of =
                    ItemTables::Current().m_VipPerksDataCollection.Find(&VipPerks::m_eVipPassType, kinds[i]))
                factors[i] = perk.factor(*of);
        if (std::ranges::any_of(factors, [](float factor) { return factor > 0.0f; }))
            shown.emplace_back(perk.key, factors);
    }
    const auto rows = Rows::MakeRows<PanelPopupVipPerkObject>(
        *gridPerks, "03_UI_Assets/Prefabs/Popup/PanelPopupVipPerkObject", shown.size());
    // Row i shows entry i, since as many rows were requested as there are entries.
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnablePerk(shown[i].first, shown[i].second);
    gridPerks->Reposition();
    // Uses the same form of the player's pass as Offered(), so that an extended pass gets the
    // frame of its normal kind.
    for (size_t i = 0; i < kinds.size(); ++i)
        objSelection[i]->SetActive(kinds[i] == Pass().GetActiveSubscriptionPass_ExtendedToNormal());
}

// --- Its stages

void PanelPopupVipHub::LoadStages()
{
    const VipPassManager& pass = Pass();
    labelStage->SetText(Texts::Format("k_STAGE_TEXT", pass.GetCurrentVipStage()));
    // After the last stage there is no next limit to show, so a fixed text replaces the two
    // numbers.
    labelVipPoints->SetText(pass.IsNextStageAvailable()
                                ? Texts::Fill("{0:n0}/{1:n0}", pass.GetCurrentVipPoints(), pass.GetNextVipPoints())
                                : Texts::Get("k_MAX"));
    stageProgessBar->SetValue(pass.GetCurrentVipStageFactor(), false);
    // An entry describes the step out of its stage, so the one for the current stage is still
    // ahead. At stage 3, the entries from 3 upwards are kept, and their rows are titled 4, 5 and
    // so on. The pointers lead into the table and are used only within this method.
    std::vector<const VipPointStageData*> ahead;
    for (const VipPointStageData& stage : ItemTables::Current().m_VipPointsStages)
        if (stage.VipStage >= pass.GetCurrentVipStage()) ahead.push_back(&stage);
    const auto rows = Rows::MakeRows<PanelPopupVipStageObject>(
        *gridStage, "03_UI_Assets/Prefabs/Popup/PanelPopupVipStageObject", ahead.size());
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableStageRewards(*ahead[i]);
    gridStage->Reposition();
    scrollStage->ResetPosition();
}

// --- Buying a pass

void PanelPopupVipHub::OnButton_Buy()
{
    // Asked again at the tap rather than remembered from ShowPopup(). If there is nothing left to
    // offer by then, the popup just closes.
    const SubscriptionVipPass* offered = Offered();
    ClosePopup(true);
    if (offered) PanelMenuStore::ShowStoreProduct(offered->m_OfferId);
}
