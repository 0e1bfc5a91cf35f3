/*
 * Turns the news about other games into promotions and opens them. SetFeeds stores the news in
 * PromotionEvent. GetMoreGamesPromos joins them with the remote list on each call, and the home
 * icons, ShowMoreGames and ShowLaunchPromotion build on its result. When the player browses,
 * control passes through PromotionEvent::ShowActivePromotion, which comes back to Open here, while
 * ShowLaunchPromotion calls Open directly.
 */
#include "screens/promotions/MoreGamesPromotion.h"

#include "engine/data/Text.h"
#include "engine/input/Browser.h"
#include "game/GameManager.h"
#include "player/save/TutorialProgressionData.h"
#include "screens/promotions/PanelPopupMoreGamesPromo.h"
#include "screens/promotions/PromotionEvent.h"
#include "services/analytics/Reports.h"
#include "services/images/QVImageUtil.h"
#include "services/remotedata/PluginsManager.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

using OtherGame = Promotion::OtherGame;

static bool IsEnabled() { return PluginsManager::GetVariableValue("ENABLE_HOMESCREEN_MORE_GAMES") == "1"; }

void MoreGamesPromotion::SetFeeds(std::vector<OtherGame> games)
{
    std::vector<std::string> pictures;
    auto& feeds = PromotionEvent::Current().m_moreGamesFeeds;
    feeds.clear();
    // The addresses are copied before the game is moved into its shared object. Promotions made
    // earlier keep their old game alive through m_Game.
    for (OtherGame& game : games) {
        for (const std::string& url : {game.banner, game.thumbnail})
            if (!url.empty()) pictures.push_back(url);
        feeds.push_back(std::make_shared<const OtherGame>(std::move(game)));
    }
    OnChanged();
    // OnChanged is raised a second time after the download, since GetMoreGamesPromos leaves out a
    // game until its banner is stored.
    if (!pictures.empty()) QVImageUtil::DownloadImagesFromUrl(std::move(pictures), [] { OnChanged(); });
}

/// Returns all games from the servers' news. Used if no remote variable selects some of them.
static std::vector<Promotion> Unchosen()
{
    // The Subject is the id as text, so GetMoreGamesPromos finds the game as it does for a listed
    // promotion. The priorities 0, 1, 2 keep the order of the news. AppearingCount stays 0, so
    // IsDue is false and none of these opens by itself.
    std::vector<Promotion> all;
    for (const auto& game : PromotionEvent::Current().m_moreGamesFeeds)
        all.push_back({.PromoType = ePromotionType::MORE_GAMES,
                       .Subject = std::to_string(game->feedId),
                       .Priority = static_cast<int>(all.size())});
    return all;
}

std::vector<Promotion> MoreGamesPromotion::GetMoreGamesPromos()
{
    const auto& feeds = PromotionEvent::Current().m_moreGamesFeeds;
    std::vector<Promotion> games = Promotion::Load(ePromotionType::MORE_GAMES);
    // Only an empty remote list leads to all games. If promotions are listed but the filter below
    // drops them, the result stays empty.
    if (games.empty()) games = Unchosen();
    // Sets m_Game while filtering, so callers can use it without a check. A Subject that yields no
    // number equals no feedId, and that promotion is dropped.
    std::erase_if(games, [&, now = GameManager::TimeInSeconds()](Promotion& game) {
        const std::optional<int> id = Text::ToInt(game.Subject);
        const auto feed = std::ranges::find_if(feeds, [id](const auto& it) { return it->feedId == id; });
        if (feed != feeds.end()) game.m_Game = *feed;
        return !game.m_Game || !game.IsInRange(now) || !QVImageUtil::IsStored(game.m_Game->banner);
    });
    std::ranges::stable_sort(games, {}, &Promotion::Priority);
    return games;
}

std::vector<Promotion> MoreGamesPromotion::GetHomeIconGames()
{
    std::vector<Promotion> games = IsEnabled() ? GetMoreGamesPromos() : std::vector<Promotion>();
    std::erase_if(games, [](const Promotion& game) { return !QVImageUtil::IsStored(game.m_Game->thumbnail); });
    return games;
}

bool MoreGamesPromotion::ShowMoreGames(int feedId)
{
    std::vector<Promotion> games = GetMoreGamesPromos();
    const auto first = std::ranges::find(games, feedId, [](const Promotion& game) { return game.m_Game->feedId; });
    const auto index = static_cast<size_t>(first - games.begin());
    const bool isShown =
        PromotionEvent::Current().ShowActivePromotion(std::move(games), first == games.end() ? 0 : index);
    if (isShown) Reports::Record("OnMoreGames");
    return isShown;
}

bool MoreGamesPromotion::ShowLaunchPromotion()
{
    if (!IsEnabled() || !TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1)) return false;
    const std::vector<Promotion> games = GetMoreGamesPromos();
    const auto due = std::ranges::find_if(
        games, [now = GameManager::TimeInSeconds()](const Promotion& game) { return game.IsDue(now); });
    if (due == games.end()) return false;
    // Counted here because Open doesn't count; games that the player opens from the home screen
    // thus don't use up AppearingCount.
    due->CountAppearance();
    Open(*due);
    return true;
}

void MoreGamesPromotion::Open(const Promotion& game)
{
    // Captures a copy of the promotion, since the list it came from is gone by the time the player
    // answers.
    auto onButton = [game](const std::string&, PopupButtonClick click, PopUpBase*) {
        if (click != PopupButtonClick::RightButtonClick) return;
        if (!game.m_Game->url.empty()) Browser::Open(game.m_Game->url);
        game.StoreVisit();
    };
    Popups::Ask<PanelPopupMoreGamesPromo>(game.PromoID, onButton, game.m_Game->banner, game.DescriptionStr);
}
