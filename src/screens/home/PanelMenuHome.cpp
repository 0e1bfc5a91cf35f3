#include "screens/home/PanelMenuHome.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/quests/QuestSystemManager.h"
#include "player/inbox/PlayerInbox.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "screens/adverts/PanelMenuHomeWidgetAd.h"
#include "screens/home/HomeGreetings.h"
#include "screens/home/PanelMenuHomeNearest.h"
#include "screens/home/PanelMenuHomeNewsFeed.h"
#include "screens/home/PanelMenuHomeWidget.h"
#include "screens/home/PanelPopupMatch.h"
#include "screens/home/UIFeedController.h"
#include "screens/promotions/MoreGamesPromotion.h"
#include "screens/squad/PanelMenuSquadInfo.h"
#include "services/analytics/Reports.h"
#include "ui/framework/HomeClickTracker.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/MenuManager.h"
#include "ui/shared/PanelMenuHomeCharacterObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuHome);

void PanelMenuHome::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, widgetCharacter, panelRight, nearestPrize, spriteExtras, objExtras, gridWidgets, objFlash, objFeature,
            labelFeature);
    MEMBERS(f, &PanelMenuHome::OnButton_Fight, &PanelMenuHome::OnButton_Extras, &PanelMenuHome::OnButton_Character);
}

void PanelMenuHome::InitializePanel()
{
    objFlash->SetActive(false);
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::HOME), this, [this] {
        if (objExtras->IsSetActive()) return OpenExtras(false);
        UIManager::OnMenuQuitPopupEvent();
    });
}

void PanelMenuHome::PrepareEnablePanel(bool instant)
{
    PanelMenuSubNavigation::ShowNoTabs();
    UIManager::OnMenuSubstateChangeEvent(0);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(false, true);
    ShowCharacter();
    OpenExtras(false);
    RefreshWidgets();
    MenuManager::OnUnitOpponentPreviewEvent({}, {}, MenuManager::CameraState::NONE);
    MenuManager::OnCameraTransitionEvent(MenuManager::CameraState::HOME);
    objFlash->SetActive(UIManager::GetStateMenu() == UIManager::MenuState::INTRO);
    SlideSides(true, instant);
    sinceFilled.Add(PlayerSaveData::OnChanged, this, [this](eSave) { RefreshWidgets(); });
    sinceFilled.Add(UIFeedController::OnCharacterFeatureEvent, this, &PanelMenuHome::ShowCharacter);
    sinceFilled.Add(QuestSystemManager::OnChanged, this, &PanelMenuHome::RefreshWidgets);
    sinceFilled.Add(PlayerInbox::OnChanged, this, &PanelMenuHome::RefreshWidgets);
    sinceFilled.Add(MoreGamesPromotion::OnChanged, this, &PanelMenuHome::RefreshWidgets);
    sinceFilled.Add(PanelMenuHomeWidgetAd::OnChanged, this, &PanelMenuHome::RefreshWidgets);
    // a completed task may bring a level while this screen shows
    sinceFilled.Add(XpLevels::OnLevelsGained, this, [this](int, int) { Get<HomeGreetings>()->Begin(); });
    // begins at once, so that greetings come together with the home screen and not over what the player wants to press
    Get<HomeGreetings>()->Begin();
}

void PanelMenuHome::CompleteEnablePanel()
{
    // places both sides of the home screen once more, since the window's size may have changed while they slid in
    SlideSides(true, true);
    Reports::Record("OnTopZaruvEroze");
}

void PanelMenuHome::OpenExtras(bool isOpen)
{
    objExtras->SetActive(isOpen);
    spriteExtras->SetSpriteName(isOpen ? "IconClose" : "IconArrowDown");
}

/// Updates the strip and the tiles. The drawer becomes wider if there are more tiles than fit above the news.
void PanelMenuHome::RefreshWidgets()
{
    constexpr ptrdiff_t aboveNews = 5;
    constexpr float edges = 40.0f;
    nearestPrize->Refresh();
    const auto tiles = gridWidgets->Object().GetAllInChildren<PanelMenuHomeWidget>(true);
    for (PanelMenuHomeWidget* tile : tiles) tile->Refresh();
    const auto shown = std::ranges::count_if(tiles, [](const auto* tile) { return tile->Object().IsSetActive(); });
    const float width = gridWidgets->cellWidth * static_cast<float>(std::max(shown, aboveNews)) + edges;
    objExtras->Get<Widget>()->SetWidth(static_cast<int>(width));
    gridWidgets->Reposition();
}

void PanelMenuHome::PrepareDisablePanel(bool instant)
{
    Get<HomeGreetings>()->StopAllRoutines(); // a greeting would cover the screen that the player has just opened
    Get<UIFeedController>()->featureNews->ReportTrackedNews();
    SlideSides(false, instant);
}

/// Returns where one side of the home screen belongs in the window's present size, even while it is sliding.
static Vec3 PlaceOf(SceneObject& side)
{
    const Vec3 before = side.LocalPosition();
    side.Get<Widget>()->UpdateAnchors();
    const Vec3 place = side.LocalPosition();
    side.SetLocalPosition(before);
    return place;
}

/// Slides both sides of the home screen in from beyond the edges, or back out.
void PanelMenuHome::SlideSides(bool isIn, bool instant)
{
    constexpr float away = 900.0f;
    float seconds = instant ? 0.0f : isIn ? delayOn : delayOff;
    Vec3 off(isIn ? 0.0f : away, 0.0f, 0.0f);
    SceneObject& left = widgetCharacter->Object();
    TweenPosition::Begin(left, seconds, PlaceOf(left) - off, {.ease = isIn ? Ease::Out : Ease::In});
    TweenPosition::Begin(*panelRight, seconds, PlaceOf(*panelRight) + off, {.ease = isIn ? Ease::Out : Ease::In});
}

/// Returns the featured wrestler as a player gets him at first.
static std::shared_ptr<const CharacterDetails> NewTo(const std::string& featured)
{
    const CharMasterCollection& roster = Warehouse::Current().m_CharMasterCollection;
    const CharacterDetails* known = roster.GetCharacter(featured);
    std::shared_ptr<CharacterDetails> details =
        known ? roster.MakeCharacter(known->m_eNames, known->m_characterRarity) : nullptr;
    if (details) details->InitCharacterDetailsForRankAndLevel(0, 0);
    return details;
}

/// Shows the wrestler whom the servers feature, or else the player's best one.
void PanelMenuHome::ShowCharacter()
{
    const UIFeed* feed = Get<UIFeedController>()->Featured();
    const std::shared_ptr<const CharacterDetails> featured = feed ? NewTo(feed->eventname) : nullptr;
    const SquadInfo& best = PlayerData::Current().m_bestCharacter;
    const CharacterDetails* details =
        featured ? featured.get() : PlayerData::Current().GetOwnedCharacterDetails(best.ID, best.Rarity);
    widgetCharacter->Object().SetActive(details != nullptr);
    objFeature->SetActive(featured && !feed->text.empty());
    if (!details) return;
    if (featured) labelFeature->SetText(feed->text);
    widgetCharacter->EnableCharacter(*details);
    MenuManager::OnUnitPlayerPreviewEvent(details->Info(), MenuManager::CameraState::HOME);
}

void PanelMenuHome::OnButton_Fight()
{
    if (!GetInTransition()) PanelPopupMatch::Open();
}

void PanelMenuHome::OnButton_Character()
{
    if (GetInTransition()) return;
    auto* feeds = Get<UIFeedController>();
    if (const UIFeed* feed = feeds->Featured()) {
        HomeClickTracker::CountClick(&ClickData::AvailableInLootcases);
        if (const auto featured = NewTo(feed->eventname))
            Reports::Record("OnHomeMenuSuperStarInfo", {{"who", *featured}});
        return feeds->OnFeedClick(UIFeed(*feed));
    }
    HomeClickTracker::CountClick(&ClickData::MyTeam);
    const SquadInfo& best = PlayerData::Current().m_bestCharacter;
    if (const CharacterDetails* who = PlayerData::Current().GetOwnedCharacterDetails(best.ID, best.Rarity))
        Reports::Record("OnHomeMenuSuperStarInfo", {{"who", *who}});
    PanelMenuSquadInfo::ShowList(best);
}
