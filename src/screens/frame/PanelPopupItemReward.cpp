#include "screens/frame/PanelPopupItemReward.h"

#include "core/helpers/OfPlayer.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/presentation/LiveFigure.h"
#include "game/kinds/eGameMode.h"
#include "items/ItemKind.h"
#include "items/kinds/eCurrency.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/CharacterDetails.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupOverdriveReward.h"
#include "screens/frame/RewardFlight.h"
#include "ui/framework/PanelNotification.h"
#include "ui/framework/input/VirtualCursorController.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/ItemName.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/effects/RewardLanding.h"
#include "ui/shared/effects/StarBurst.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupItemReward);

void PanelPopupItemReward::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, objBackground, first, second, flare, vfxGifts, place, placeClose, widgetContent, labelTitle, labelInfo,
            plateClose, labelClose, gridItems, panelClaim, batchButtons);
    SKIPPED(f, stateAnim, m_batch, m_use, m_waiting, m_views, m_isLoaded, m_isClaiming, m_hasCaughtUp);
}

std::vector<ItemInfo> PanelPopupItemReward::Merged(const std::vector<ItemInfo>& items)
{
    std::vector<ItemInfo> merged;
    for (const ItemInfo& item : items) item.AddTo(merged);
    std::ranges::stable_sort(merged, [](const auto& a, const auto& b) { return ItemInfo::Compare(a, b) < 0; });
    return merged;
}

/// Opens the popup. Its frame is the same for all rewards; the title says what they are for.
void PanelPopupItemReward::ShowPopup(const std::string& title, const std::string& info,
                                     const std::vector<ItemInfo>& items, ItemName::Use use)
{
    Fill(title, info, Merged(items), use);
}

void PanelPopupItemReward::Fill(const std::string& title, const std::string& info, std::vector<ItemInfo> items,
                                ItemName::Use use)
{
    m_use = use;
    labelTitle->SetText(title);
    labelInfo->SetText(info);
    for (NavigationState place : {NavigationState::SQUAD, NavigationState::LOOT})
        PanelMenuNavigation::OnRefreshNavigationEvent(place);
    m_waiting = std::move(items);
    ShowCheering();
    LoadPage();
}

void PanelPopupItemReward::ShowCheering()
{
    if (!PlayerData::Exists()) return;
    std::vector places{first};
    if (second) places.push_back(second);
    // different wrestlers, since the player may have the best one with several numbers of stars
    PlayerData::OwnedCharacters best;
    for (const auto& owned : PlayerData::Current().GetTopCharacters(INT_MAX)) {
        const auto isSame = [who = owned->m_character->m_eNames](const auto& other) {
            return other->m_character->m_eNames == who;
        };
        if (std::ranges::none_of(best, isSame)) best.push_back(owned);
    }
    for (size_t i = 0; i < places.size(); ++i) {
        places[i]->Object().SetActive(i < best.size());
        if (i < best.size()) places[i]->Show(*best[i]->m_character, LiveFigure::Mood::Wins);
    }
}

static Ref<PanelPopupItemReward> Open(const RewardAnalyser::CachedReward& reward)
{
    return Popups::Open<PanelPopupItemReward>(reward.Title, reward.Info,
                                              std::vector<ItemInfo>(reward.Rewards.begin(), reward.Rewards.end()));
}

bool PanelPopupItemReward::ShowWaitingRewards()
{
    const auto next = RewardAnalyser::TakeCachedReward(eGameMode::MAX);
    if (next) Open(*next);
    return next || PanelPopupOverdriveReward::ShowNext();
}

std::optional<RewardAnalyser::CachedReward> PanelPopupItemReward::TakeUnshownRewards()
{
    constexpr size_t most = 3;
    std::optional<RewardAnalyser::CachedReward> all;
    std::vector<std::string> reasons;
    for (const eGameMode mode : {eGameMode::QUEST, eGameMode::COLLECTION})
        while (const auto next = RewardAnalyser::TakeCachedReward(mode)) {
            if (reasons.size() < most && std::ranges::find(reasons, next->Title) == reasons.end())
                reasons.push_back(next->Title);
            if (!all) {
                all = next;
                continue;
            }
            all->Title = Texts::Get("k_REWARDS");
            all->Info = Text::Join(reasons, " · ");
            all->Rewards.insert(all->Rewards.end(), next->Rewards.begin(), next->Rewards.end());
        }
    return all;
}

/// Whether the item is no more than a fight or two bring: a little money, or a few things that the player uses up.
static bool IsSmall(const ItemInfo& item)
{
    using enum eItemCategory;
    constexpr int fewGold = 10, littleCash = 500, fewThings = 4, fewShards = 20;
    switch (item.Item) {
    case XP:
        return true;
    case CURRENCY:
        return item.Value <= (item.Subtype1 == static_cast<int>(eCurrency::Gold) ? fewGold : littleCash);
    case GACHA_SHARDS:
        return item.Quantity <= fewShards;
    case CHAR_LEVELUP_MATERIAL:
    case CHAR_RANKUP_MATERIAL:
    case MGR_CONTRACT_MATERIAL:
    case HEAL_REVIVE_KIT:
    case BOOSTS:
    case ENERGY_REFILLS:
        return item.Quantity <= fewThings;
    default:
        return false;
    }
}

static std::string AmountOf(const ItemInfo& item)
{
    const std::string name = PanelMenuItemObject::GetTitle(item);
    if (ItemKind::Of(item.Item).isAmount) return Texts::Fill("{0:n0} ", RewardAnalyser::WithBonuses(item)) + name;
    // names are singular, so the number comes after them
    return item.Quantity < 2 ? name : name + Texts::Fill(" x{0:n0}", item.Quantity);
}

bool PanelPopupItemReward::IsBannerEnough(const std::vector<ItemInfo>& rewards)
{
    return std::ranges::all_of(Merged(rewards), IsSmall);
}

bool PanelPopupItemReward::ShowAsBanner(const std::string& title, const std::vector<ItemInfo>& rewards)
{
    // the rewards of the last banner; while it still waits to be shown, new rewards are added to it
    static const OfPlayer<std::vector<ItemInfo>> untold;
    constexpr const char* tag = "Earned";
    constexpr float seconds = 3.0f;
    if (!IsBannerEnough(rewards)) return false;
    std::vector<ItemInfo> items = rewards;
    const bool isMore = PanelNotification::IsWaiting(tag);
    if (isMore) std::ranges::copy(*untold, std::back_inserter(items));
    *untold = Merged(items);
    std::vector<std::string> amounts;
    std::ranges::transform(*untold, std::back_inserter(amounts), AmountOf);
    PanelNotification::AddMessage(tag, isMore ? Texts::Get("k_REWARDS") : title, Texts::Listed(amounts), seconds, 1)
        .IsSum = true;
    return true;
}

void PanelPopupItemReward::ShowRewards(const std::string& title, const std::vector<ItemInfo>& rewards)
{
    if (ShowAsBanner(title, rewards))
        PanelMenuPlayer::OnToggleTallyEvent(true);
    else
        Popups::Open<PanelPopupItemReward>(title, "", rewards);
}

bool PanelPopupItemReward::ShowEarned()
{
    const auto all = TakeUnshownRewards();
    if (!all || ShowAsBanner(all->Title, {all->Rewards.begin(), all->Rewards.end()})) return false;
    PopupManager::GetInstance()->LetRestoreWhenPressing(
        Open(*all), [all] { RewardAnalyser::CacheRewards(all->Mode, all->Title, all->Info, all->Rewards); });
    return true;
}

void PanelPopupItemReward::SetBatch(const LootBatch& batch)
{
    m_batch = batch;
    labelTitle->SetText(batch.Title());
}

void PanelPopupItemReward::LoadPage()
{
    constexpr float fade = 0.25f;
    m_isLoaded = m_isClaiming = false;
    for (const Ref<SceneObject>& shown : {objBackground, widgetContent}) TweenAlpha::Begin(*shown, fade, 1.0f);
    plateClose->Object().SetActive(false);
    batchButtons->Hide();
    for (const auto& view : m_views) view->Object().DestroyNow();
    const size_t count = std::min(m_waiting.size(), MostItems());
    // more items than these have room for their names only; a tap on an item explains it
    constexpr size_t explained = 3;
    const ItemName::Use use = count > explained ? ItemName::Use::Hidden : m_use;
    if (second) {
        // the space for an item with its name only, and for one that is explained, in units of the layout
        constexpr Vec2 forName{240.0f, 250.0f}, forText{280.0f, 320.0f};
        const Vec2 cell = use == ItemName::Use::Hidden ? forName : forText;
        gridItems->cellWidth = cell.x;
        gridItems->cellHeight = cell.y;
    }
    m_views = MakeTiles(count);
    for (size_t i = 0; i < m_views.size(); ++i) {
        m_views[i]->InitItem(false);
        m_views[i]->EnableItem(m_waiting[i], false);
        ItemName::Show(*m_views[i], m_waiting[i], use);
        m_views[i]->ToggleInput(false);
        m_views[i]->Object().SetLocalScale(Vec3(0.0f));
    }
    m_waiting.erase(m_waiting.begin(), m_waiting.begin() + static_cast<ptrdiff_t>(m_views.size()));
    gridItems->Reposition();
    FitPage();
}

PanelPopupItemReward::Tiles PanelPopupItemReward::MakeTiles(size_t count)
{
    FitItems(count);
    return Templates::MakeMany<PanelMenuItemObject>("03_UI_Assets/Prefabs/Menu/PanelMenuItemObject",
                                                    gridItems->Object(), count, "{0:D2}_Reward");
}

/// Makes the items as large as they can be. The longer their rows are, the fewer wrestlers have room at the sides.
void PanelPopupItemReward::FitItems(size_t count)
{
    // the most items that are shown in one row, alone or between two wrestlers
    constexpr size_t few = 4, veryFew = 2;
    constexpr float ofOneRow = 1.7f, ofTwo = 1.2f;    // the largest scales
    constexpr float wrestler = 480.0f, edges = 40.0f; // the width that each wrestler needs, and both edges
    const size_t inOneRow = count > few ? (count + 1) / 2 : std::max(count, size_t(1)); // otherwise, in two rows
    // an only wrestler is twice as large
    size_t wrestlers = !second || inOneRow <= veryFew ? 2 : inOneRow <= few ? 1 : 0;
    if (!first->Get<Picture>()->IsEnabled()) wrestlers = 0;
    if (second) {
        first->Get<Picture>()->SetAlpha(wrestlers > 0 ? 1.0f : 0.0f);
        second->Get<Picture>()->SetAlpha(wrestlers > 1 ? 1.0f : 0.0f);
        const float away = first->Object().LocalPosition().x < 0.0f ? 0.5f : -0.5f;
        for (const auto& part : {place, placeClose}) part->SetLocalX(wrestlers == 1 ? away * wrestler : 0.0f);
    }
    gridItems->maxPerLine = static_cast<int>(inOneRow);
    const float row = gridItems->cellWidth * static_cast<float>(inOneRow);
    const float fits = (UIManager::GetRelativeSize().x - edges - wrestler * static_cast<float>(wrestlers)) / row;
    gridItems->Object().SetLocalScale(Vec3(std::min(count > few ? ofTwo : ofOneRow, fits)));
}

// --- They come

void PanelPopupItemReward::OnOpened()
{
    if (!m_isLoaded) StartRoutine(stateAnim ? DelayedCelebrate() : DelayedLoadItems());
}

void PanelPopupItemReward::OnUncovered()
{
    if (m_isClaiming) return ShowNextPage();
    if (std::exchange(stateAnim, false)) FinishCelebration();
    if (!m_isLoaded) ForceLoadItems();
}

Routine PanelPopupItemReward::DelayedCelebrate()
{
    co_await Celebrate();
    stateAnim = false;
    StartRoutine(DelayedLoadItems());
}

Routine PanelPopupItemReward::DelayedLoadItems()
{
    constexpr float pop = 0.25f, between = 0.075f;
    constexpr size_t few = 6; // more items don't land one by one, since that would take too long
    vfxGifts->Play();
    for (const auto& view : m_views) {
        if (m_views.size() <= few)
            RewardLanding::Begin(*view, *flare);
        else
            TweenScale::Begin(view->Object(), pop, Vec3(1.0f), {.ease = Ease::BackOut});
        co_await Seconds(m_views.size() <= few ? RewardLanding::seconds : between);
    }
    co_await Seconds(pop);
    ForceLoadItems();
}

/// Shows all items at once. From then on, a tap on an item explains it. A gamepad's button collects the items instead,
/// since the gamepad's cursor lies on them by itself.
void PanelPopupItemReward::ForceLoadItems()
{
    const VirtualCursorController* cursor = VirtualCursorController::GetInstance();
    StopAllRoutines();
    for (const auto& view : m_views) {
        TweenScale::Begin(view->Object(), 0.0f, Vec3(1.0f));
        RewardLanding::Finish(*view);
        view->ToggleInput(!cursor || !cursor->IsShown());
    }
    m_isLoaded = true;
    plateClose->Object().SetActive(true);
    if (!m_batch || (!m_batch->isLast && !m_batch->goesOn)) return;
    batchButtons->Show(*m_batch, Bind(this, &PanelPopupItemReward::OnButton_Close));
    if (!batchButtons->Object().IsSetActive()) return;
    plateClose->SetSpriteName("ButtonBlue"); // since the golden button opens more cases
    labelClose->SetColor(Color());
}

// --- They go

void PanelPopupItemReward::OnButton_Close()
{
    if (std::exchange(stateAnim, false)) {
        StopAllRoutines();
        FinishCelebration();
        StartRoutine(DelayedLoadItems());
    } else if (!m_isClaiming) {
        const bool isRead = m_isLoaded || !IsToBeRead();
        if (!m_isLoaded) ForceLoadItems();
        if (isRead) StartRoutine(DelayedClaimItems());
    }
}

void PanelPopupItemReward::EscapeKeyHandler()
{
    if (!m_batch || !batchButtons->Stop(*m_batch)) PopUpBase::EscapeKeyHandler();
}

Routine PanelPopupItemReward::DelayedClaimItems()
{
    constexpr float between = 0.1f;
    m_isClaiming = true;
    plateClose->Object().SetActive(false);
    batchButtons->Hide();
    const float all = RewardFlight::seconds + between * static_cast<float>(m_views.size());
    TweenAlpha::Begin(*objBackground, all, 0.0f); // nothing behind the background can be pressed until it has faded
    TweenAlpha::Begin(*widgetContent, all, 0.0f);
    for (const auto& view : m_views)
        if (RewardFlight::Begin(*view, *panelClaim)) co_await Seconds(between);
    co_await Seconds(RewardFlight::seconds);
    ShowNextPage();
}

void PanelPopupItemReward::ShowNextPage()
{
    if (!m_waiting.empty()) {
        LoadPage();
        StartRoutine(DelayedLoadItems());
        return;
    }
    const bool isLast = !m_batch || m_batch->isLast;
    // When the rewards have been shown, the bar above the menus counts the player's money up. If another popup with
    // rewards opens now, that one lets the bar do so when it closes.
    if (isLast && ShowWaitingRewards()) m_hasCaughtUp = true;
    CountUpAllRewards();
    PopUpBase::OnButton_Close();
}

void PanelPopupItemReward::CountUpAllRewards()
{
    if (!std::exchange(m_hasCaughtUp, true)) PanelMenuPlayer::OnToggleTallyEvent(true);
}

void PanelPopupItemReward::DestroyPanel()
{
    CountUpAllRewards();
    PopUpBase::DestroyPanel();
}
