#include "screens/frame/PanelPopupLevelUp.h"

#include "backend/async/QV_ServerLayer.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/hud/results/ExperienceBar.h"
#include "fight/presentation/LiveFigure.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/TeamSystem.h"
#include "screens/frame/NavigationBadges.h"
#include "screens/frame/PanelPopupModeUnlocked.h"
#include "ui/framework/popups/PopupManager.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupLevelUp);

void PanelPopupLevelUp::Describe(Fields& f)
{
    PanelPopupItemReward::Describe(f);
    MEMBERS(f, experience);
}

/// Whether the new level adds a place to the player's story team.
static bool HasAnotherPlace(int before, int now)
{
    const Team& team = *PlayerData::Current().m_teamSystem->GetTeam(eGameMode::STORY_MODE);
    return team.GetUnlockedSlotCountForLevel(now) > team.GetUnlockedSlotCountForLevel(before);
}

/// What the new levels bring besides rewards. Modes that earlier levels have opened are left out, although the home
/// screen may still have to introduce them.
static std::string NewsOf(const XpLevels& levels)
{
    std::vector<std::string> news, modes;
    for (const eGameMode mode : levels.levelUpModes) {
        const std::string key = PanelPopupModeUnlocked::GetInfoTitle(mode);
        const bool isNew = NavigationBadges::UnlockLevelOf(mode) > levels.levelUpFrom;
        const bool needsServer = mode == eGameMode::ALLIANCE_EVENT;
        if (isNew && !key.empty() && (!needsServer || QV_ServerLayer::IsEnabled())) modes.push_back(Texts::Get(key));
    }
    if (!modes.empty()) news.push_back("[F5D67A]" + Texts::Format("k_LEVEL_UP_OPEN", Texts::Listed(modes)) + "[-]");
    if (HasAnotherPlace(levels.levelUpFrom, levels.m_CurrentXpLevel)) news.push_back(Texts::Get("k_LEVEL_UP_PLACE"));
    return Text::Join(news, "\n");
}

/// Returns what the player has earned by the way and should see on the level's page. The small things among it are told
/// by a banner, since a dozen kinds of them would be too much for one page.
static std::vector<ItemInfo> LargeOnes(const std::optional<RewardAnalyser::CachedReward>& earned)
{
    std::vector<ItemInfo> small, large;
    if (!earned) return large;
    for (const RewardItem& reward : earned->Rewards) {
        const std::vector<ItemInfo> alone{ItemInfo(reward)};
        (PanelPopupItemReward::IsBannerEnough(alone) ? small : large).push_back(alone.front());
    }
    if (!small.empty() && !PanelPopupItemReward::ShowAsBanner(earned->Title, small))
        std::ranges::move(small, std::back_inserter(large)); // together, they aren't small
    return large;
}

bool PanelPopupLevelUp::ShowLevelUp(PopupManagerButtonDelegate callback, bool hasClimbed)
{
    XpLevels& levels = PlayerData::Current().m_XpLevels;
    if (levels.levelUpFrom == 0) return false;
    auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupLevelUp>("PanelPopupLevelUp", "LevelUp",
                                                                               std::move(callback));
    if (popup) {
        popup->experience->Show(levels.levelUpFrom,
                                hasClimbed ? levels.GetXpLimit(levels.levelUpFrom) : levels.levelUpFromXp);
        std::vector<ItemInfo> items(levels.levelUpRewards.begin(), levels.levelUpRewards.end());
        std::ranges::copy(LargeOnes(TakeUnshownRewards()), std::back_inserter(items));
        popup->ShowPopup(Texts::Get("k_LEVEL_UP"), NewsOf(levels), items, ItemName::Use::Hidden);
        if (const ControlsScript* fighter = KRN::GetLocalFighter())
            popup->first->Show(*fighter->m_CharacterDetailsRef, LiveFigure::Mood::Wins);
        for (const auto& text : {popup->labelTitle, popup->labelInfo}) text->Object().SetActive(false);
        // height of the rays' middle, in units; below 0: under the middle of the popup
        constexpr float middle = -190.0f;
        popup->widgetContent->SetLocalY(middle);
    }
    if (levels.newsSince == 0) levels.newsSince = levels.levelUpFrom;
    levels.levelUpFrom = 0;
    levels.levelUpRewards.clear();
    PlayerSaveData::MarkDirty(eSave::XP_LEVEL);
    return static_cast<bool>(popup);
}

/// Lets the items fill the room between the bar, or the text below it, and the button that collects them.
void PanelPopupLevelUp::FitPage()
{
    constexpr float belowBar = 222.0f, belowText = 84.0f, bottom = -392.0f, largest = 1.3f;
    const float top = labelInfo->Text().empty() ? belowBar : belowText;
    SceneObject& items = gridItems->Object();
    const float rows = items.ChildCount() > gridItems->maxPerLine ? 2.0f : 1.0f;
    const float fits = (top - bottom) / (rows * gridItems->cellHeight);
    items.SetLocalScale(Vec3(std::min({items.LocalScale().x, fits, largest})));
    items.SetLocalY(0.5f * (top + bottom));
}

/// Raises the bar to the new level and lets its stars fly. The texts appear after that.
Routine PanelPopupLevelUp::Celebrate()
{
    constexpr float before = 0.3f, after = 0.5f;
    co_await Seconds(before);
    experience->Fill();
    co_await Until([bar = experience] { return !bar || !bar->IsFilling(); });
    ShowTexts();
    co_await Seconds(after);
}

void PanelPopupLevelUp::FinishCelebration()
{
    experience->Finish();
    ShowTexts();
}

/// Shows the texts, and makes room below them for the items, if there are any.
void PanelPopupLevelUp::ShowTexts()
{
    constexpr float rise = 0.25f, small = 0.66f, high = 330.0f;
    for (const auto& text : {labelTitle, labelInfo}) text->Object().SetActive(true);
    if (gridItems->Object().ChildCount() == 0) return;
    TweenPosition::Begin(*widgetContent, rise, Vec3(0.0f), {.ease = Ease::Out});
    TweenPosition::Begin(experience->Object(), rise, {0.0f, high, 0.0f}, {.ease = Ease::Out});
    TweenScale::Begin(experience->Object(), rise, Vec3(small), {.ease = Ease::Out});
}
