/*
 * Offers other games as entries of a home screen widget. Entries fills games in the same order as
 * the entries it returns, so Current() is an index into both.
 */
#include "screens/promotions/ButtonMoreGames.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "screens/promotions/MoreGamesPromotion.h"
#include "ui/framework/HomeClickTracker.h"

LISTED_COMPONENT(ButtonMoreGames);

void ButtonMoreGames::Describe(Fields& f)
{
    PanelMenuHomeWidget::Describe(f);
    SKIPPED(f, games);
}

std::vector<PanelMenuHomeWidget::Entry> ButtonMoreGames::Entries()
{
    games = MoreGamesPromotion::GetHomeIconGames();
    std::vector<Entry> entries;
    for (const Promotion& game : games)
        entries.push_back({.title = Texts::Get("k_MORE_GAMES"), .picture = game.m_Game->thumbnail});
    return entries;
}

void ButtonMoreGames::OnButton_Select()
{
    HomeClickTracker::CountClick(&ClickData::MoreGames);
    // Hands over the id, not the position, since ShowMoreGames builds its own list, which can also
    // hold games without a stored thumbnail.
    MoreGamesPromotion::ShowMoreGames(games.at(Current()).m_Game->feedId);
}
