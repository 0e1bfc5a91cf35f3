/*
 * Shows the result of a finished season: up to three alliances in a grid and, if needed, the
 * player's own beside it. ShowSeason picks them from the board, fills their cards and then
 * arranges the grid. It sets every part anew, so it can be called again with another board.
 */
#include "screens/allianceevents/PanelMenuAllianceSeasonPodium.h"

#include "backend/clans/ClanTitle.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/alliance/AlliancePictures.h"
#include "ui/shared/Rows.h"

#include <cmath>

LISTED_COMPONENT(PanelMenuAllianceSeasonPodium);
LISTED_COMPONENT(PanelMenuAllianceSeasonCompleteObject);

void PanelMenuAllianceSeasonCompleteObject::Describe(Fields& f)
{
    MEMBERS(f, labelName, labelPoints, labelRank, textureClan);
}

void PanelMenuAllianceSeasonCompleteObject::EnableAlliance(const QV_GameScore& alliance)
{
    constexpr int64_t medals = 3;
    labelName->SetText(ClanTitle::NameOf(alliance.name));
    labelPoints->SetText(Texts::Fill("{0:n0}", std::floor(alliance.score)));
    // Ranks 1 to 3 appear as a bare number, while rank 4 appears as "# 4".
    labelRank->SetText(Texts::Fill(alliance.rank <= medals ? "{0:n0}" : "# {0:n0}", alliance.rank));
    textureClan->SetTexture(AlliancePictures::CrestOf(alliance.customData));
    Object().SetActive(true);
}

void PanelMenuAllianceSeasonCompleteObject::DisableAlliance() { Object().SetActive(false); }

void PanelMenuAllianceSeasonPodium::Describe(Fields& f)
{
    MEMBERS(f, labelSeasonCompleteTitle, gridSeasonComplete, objAllianceSeasonCompleteYou, objSeasonCompleteEmpty);
}

void PanelMenuAllianceSeasonPodium::ShowSeason(const std::string& name, const QV_GameScores& board)
{
    constexpr size_t places = 3;
    constexpr float besidePlayer = -180.0f;
    std::vector<QV_GameScore> best;
    // Takes the first alliances with points in the order of the board and doesn't sort them. With
    // scores of 50, 20 and 0, only two get a card.
    for (const QV_GameScore& alliance : board.global)
        if (alliance.score > 0.0 && best.size() < places) best.push_back(alliance);
    const bool isAmongThem = board.you && std::ranges::count(best, board.you->clanId, &QV_GameScore::clanId) > 0;
    // An own alliance without points gets no card, even if the board contains it.
    const bool isBeside = board.you && board.you->score > 0.0 && !isAmongThem;
    const auto rows = Rows::MakeRows<PanelMenuAllianceSeasonCompleteObject>(
        *gridSeasonComplete, "03_UI_Assets/Prefabs/Menu/PanelMenuAllianceSeasonCompleteObject", best.size());
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableAlliance(best[i]);
    // The own card is a fixed object and not a row of the grid, so it must be hidden explicitly
    // when it isn't needed.
    if (isBeside)
        objAllianceSeasonCompleteYou->EnableAlliance(*board.you);
    else
        objAllianceSeasonCompleteYou->DisableAlliance();
    // The own card needs room, so the cells become narrower and the grid moves 180 units to the
    // left. Both values have to be set before Reposition.
    gridSeasonComplete->cellWidth = isBeside ? 292.0f : 348.0f;
    gridSeasonComplete->Object().SetLocalPosition({isBeside ? besidePlayer : 0.0f, 0.0f, 0.0f});
    gridSeasonComplete->Reposition();
    objSeasonCompleteEmpty->SetActive(best.empty() && !isBeside);
    labelSeasonCompleteTitle->SetText(name);
    Object().SetActive(true);
}
