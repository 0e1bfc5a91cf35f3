/*
 * Shows one category of the talent tree, with its tabs, points, reset price and tiers. Activation
 * and the tabs go through ShowCategory, which sets _talentCategoryType before Refresh, because
 * Refresh and its helpers read the category from there. Refresh also runs on
 * TalentTreeManager::OnChanged, so the code that spends or returns points here doesn't redraw the
 * tree itself. New tiers are marked as seen by a routine shortly after a category is opened.
 */
#include "screens/squad/talents/PanelTalentTree.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/Warehouse.h"
#include "roster/talents/TalentTreeManager.h"
#include "screens/squad/talents/PanelMenuTierObject.h"
#include "screens/squad/talents/TalentPlace.h"
#include "services/remotedata/PluginsManager.h"
#include "ui/framework/Badge.h"
#include "ui/framework/MainButton.h"
#include "ui/framework/PanelMenuSubNavigationObject.h"
#include "ui/framework/TabStrip.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelPopupInfoList.h"
#include "ui/shared/PriceTag.h"
#include "ui/shared/Rows.h"

#include <algorithm>

LISTED_COMPONENT(PanelTalentTree);

void PanelTalentTree::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, tabs, talentPointsLabel, scrollViewTalents, gridTalentTiers, resetbutton, priceReset,
            &PanelTalentTree::OnButton_Reset, &PanelTalentTree::OnButton_Info);
    SKIPPED(f, _talentCategoryType, m_changed);
}

void PanelTalentTree::OnCreated()
{
    // The tab's index is cast to eTalentCategoryType, so the captions must stand in the order of
    // its values. ShowTabs, ColorOf and IsMoreComing rely on the same order.
    tabs->Init({"k_TALENT_TREE_CATEGORY_OFFENSE_TITLE", "k_TALENT_TREE_CATEGORY_DEFENCE_TITLE",
                "k_TALENT_TREE_CATEGORY_SPECIAL_TITLE"},
               [this](int tab) { ShowCategory(static_cast<eTalentCategoryType>(tab)); });
    m_changed = TalentTreeManager::OnChanged.Connect([this] {
        // A hidden panel can skip the change, because OnActivated redraws it.
        if (IsActive()) Refresh();
    });
}

// Goes back to the first category on each activation; the tab used before isn't kept.
void PanelTalentTree::OnActivated() { ShowCategory(eTalentCategoryType::OFFENSE); }

void PanelTalentTree::ShowCategory(eTalentCategoryType category)
{
    _talentCategoryType = category;
    Refresh();
    // Done here and not in Refresh, so that a change of the talents redraws the tree without
    // moving the player back to the start.
    scrollViewTalents->ResetPosition();
    // Stops the routine of the category just left. It reads _talentCategoryType after its wait, so
    // it would otherwise wake early for the new category and mark that one's tiers before their
    // time.
    StopAllRoutines();
    StartRoutine(MarkNewTiersAsSeen());
}

static Color ColorOf(eTalentCategoryType category)
{
    // Indexed by the category's value, which must be 0 to 2.
    constexpr Color colors[] = {{0.78f, 0.26f, 0.24f, 1.0f}, {0.2f, 0.48f, 0.86f, 1.0f}, {0.56f, 0.34f, 0.8f, 1.0f}};
    return colors[static_cast<size_t>(category)];
}

// Searches by type, so the order of the collection doesn't matter. Returns null if the category
// has no definition; callers treat that as a category without tiers.
static const TalentCategory* Definition(eTalentCategoryType category)
{
    const std::vector<TalentCategory>& all = Warehouse::Current().m_TalentTreeCollection.Categories();
    const auto found = std::ranges::find(all, category, &TalentCategory::TalentCategoryType);
    return found == all.end() ? nullptr : &*found;
}

// Feeds both the marks on the tabs and MarkNewTiersAsSeen, so the two agree on what is new.
static std::vector<int> NewTiers(eTalentCategoryType category)
{
    std::vector<int> tiers;
    if (const TalentCategory* definition = Definition(category))
        for (const TalentTier& tier : definition->TalentTiers)
            if (TalentPlace::IsNewTier(category, tier.TierIndex)) tiers.push_back(tier.TierIndex);
    return tiers;
}

static std::string CaptionOf(eTalentCategoryType category)
{
    return Texts::Get("k_TALENT_TREE_CATEGORY_" + EnumText(category) + "_TITLE");
}

/// Shows on each tab the points that the player has spent on its talents, and a mark if there are new tiers.
void PanelTalentTree::ShowTabs()
{
    for (int i = 0; i < 3; ++i) {
        const auto category = static_cast<eTalentCategoryType>(i);
        const int points = TalentTreeManager::Current().GetTalentPointsInvestedInCategory(category);
        // The number is left out at 0: a category with 7 points spent shows its caption and " 7",
        // an untouched one the caption alone.
        tabs->At(i).EnableNav(CaptionOf(category) + (points > 0 ? " " + std::to_string(points) : ""));
        // The open category gets no mark, because its new tiers are already in view.
        tabs->At(i).SetBadge(category == _talentCategoryType ? 0
                                                             : Badge::Dot(static_cast<int>(NewTiers(category).size())));
    }
}

/// Whether a later version of the game will bring more tiers for this category.
static bool IsMoreComing(eTalentCategoryType category)
{
    constexpr const char* variables[] = {"TALENT_TREE_OFFENSE_COMING_SOON", "TALENT_TREE_DEFENSE_COMING_SOON",
                                         "TALENT_TREE_SPECIAL_COMING_SOON"};
    // Any value other than 1 means that no placeholder is shown.
    return PluginsManager::GetVariableValue<int>(variables[static_cast<size_t>(category)]) == 1;
}

void PanelTalentTree::Refresh()
{
    const TalentTreeManager& talents = TalentTreeManager::Current();
    tabs->Highlight(static_cast<int>(_talentCategoryType));
    ShowTabs();
    talentPointsLabel->SetText(Texts::Format("k_TALENT_TREE_POINTS", talents.m_PlayerTalentData.AvailableTalentPoints,
                                             talents.GetLifetimeTalentPointsReceived()));
    const int cost = talents.GetResetCostPerCategory(_talentCategoryType);
    // A cost of 0 only makes the button look unready. OnButton_Reset handles a press in that state
    // with a message.
    MainButton::ShowReady(*resetbutton, cost > 0);
    // before the player has spent a point, the button tells what it will cost to take one back
    const auto& rules = GameVariables::Instance().m_TALENT_TREE_DATA;
    priceReset->Show(static_cast<eCurrency>(rules.ResetCurrency), std::max(cost, rules.ResetCostPerTalentPoint));

    const TalentCategory* category = Definition(_talentCategoryType);
    const size_t count = category ? category->TalentTiers.size() : 0;
    // The placeholder takes one extra row at the end: with 4 tiers there are 5 rows, and the last
    // one goes to ShowComingSoon. Without a definition `count` is 0, so the loop below never
    // touches the null `category`.
    const auto tiers =
        Rows::MakeRows<PanelMenuTierObject>(*gridTalentTiers, "03_UI_Assets/Prefabs/Menu/PanelMenuTierObject",
                                            count + (IsMoreComing(_talentCategoryType) ? 1 : 0));
    if (tiers.size() > count) tiers.back()->ShowComingSoon();
    for (size_t i = 0; i < count; ++i)
        tiers[i]->Show(_talentCategoryType, category->TalentTiers[i], ColorOf(_talentCategoryType));
    gridTalentTiers->Reposition();
}

/// Marks the visible new tiers as seen after a moment. Their labels stay until the tree is shown again.
Routine PanelTalentTree::MarkNewTiersAsSeen()
{
    co_await Seconds(0.5f);
    // Collected before the marking starts, so the list still tells afterwards whether something
    // was marked. Without new tiers nothing is marked for saving, and merely looking through the
    // tabs causes no save.
    const std::vector<int> tiers = NewTiers(_talentCategoryType);
    for (int tier : tiers)
        TalentTreeManager::Current().m_PlayerTalentData.AddNewTagToSection(static_cast<int>(_talentCategoryType), tier);
    if (!tiers.empty()) PlayerSaveData::MarkDirty(eSave::TALENT_PROGRESS_DATA);
}

// --- All points back

void PanelTalentTree::OnButton_Reset()
{
    // The cost also serves as the test for spent points: below 1 there is nothing to give back,
    // and the question is not asked.
    if (TalentTreeManager::Current().GetResetCostPerCategory(_talentCategoryType) < 1) {
        Popups::Open<PanelPopupOk>(Texts::Get("k_TALENT_TREE_NO_POINTS_INVESTED_TITLE"),
                                   Texts::Get("k_TALENT_TREE_NO_POINTS_INVESTED_DESC"), false);
        return;
    }
    const PanelPopupYesNo::Question question{.title = Texts::Get("k_TALENT_TREE_RESET_BTN") + ": " +
                                                      CaptionOf(_talentCategoryType),
                                             .info = Texts::Get("k_TALENT_TREE_RESET_MSG"),
                                             .enableAlert = true};
    Popups::Ask<PanelPopupYesNo>({}, Bind(this, &PanelTalentTree::OnPopupYesNo), question);
}

void PanelTalentTree::OnPopupYesNo(const std::string&, PopupButtonClick click, PopUpBase* question)
{
    if (click == PopupButtonClick::CloseButtonClick) return; // the popup's cross only closes it
    // Closed for both answers before the payment starts; after that only the right button goes on.
    question->ClosePopup(true);
    if (click != PopupButtonClick::RightButtonClick) return;
    // The category is captured by value, so the reset applies to the one that was paid for, even
    // if the answer comes after a change of tab. If the payment fails, the talents stay as they
    // are.
    const auto onPaid = [category = _talentCategoryType](bool isPaid) {
        if (isPaid) TalentTreeManager::Current().ResetTalentTreeByCategory(category, [](int, int) { return true; });
    };
    // The cost is worked out again at the moment of the debit, so it fits the points spent by then
    // and not those at the time of the question.
    PlayerData::Current().m_wallet.AttemptDebit(
        static_cast<eCurrency>(GameVariables::Instance().m_TALENT_TREE_DATA.ResetCurrency),
        TalentTreeManager::Current().GetResetCostPerCategory(_talentCategoryType), "TalentTreeReset", onPaid);
}

void PanelTalentTree::OnButton_Info()
{
    Popups::Open<PanelPopupInfoList>(
        Texts::Get("k_POP_OBJ_TALENT_TREE_INFO_TITLE"),
        PanelPopupInfoList::Pages{
            {"k_POP_OBJ_TALENT_TREE_INFO_1", "k_POP_OBJ_TALENT_TREE_INFO_2", "k_POP_OBJ_TALENT_TREE_INFO_3"},
            {"TalentInfoTeam", "TalentInfoFirst", "TalentInfoNext"}});
}
