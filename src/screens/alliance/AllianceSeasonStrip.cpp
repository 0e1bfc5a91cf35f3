/*
 * Shows a season with the result of the player's alliance. AskStanding requests the result, stores
 * it together with a key for season and alliance, and calls ShowSeason again to display it.
 * OwnResult hands it out only while that key still fits. News about the season's leaderboard
 * starts another request while the strip is active.
 */
#include "screens/alliance/AllianceSeasonStrip.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "modes/events/EventData.h"
#include "screens/boards/PanelPopupEventRewards.h"
#include "social/alliance/AllianceManager.h"
#include "social/season/SeasonStanding.h"
#include "ui/framework/popups/Popups.h"

void AllianceSeasonStrip::Describe(Fields& f)
{
    PanelMenuVersusSeasonObject::Describe(f);
    MEMBERS(f, &AllianceSeasonStrip::OnButton_Prizes);
    SKIPPED(f, m_season, m_own, m_standingKey, m_news);
}

void AllianceSeasonStrip::ShowSeason(const std::shared_ptr<EventData>& season)
{
    // Must be set before EnableSeason, since OwnResult builds its key from m_season.
    m_season = season;
    PanelMenuVersusSeasonObject::EnableSeason(season);
    m_news = QV_AsyncMultiplayer::OnRefreshLeagueLeaderboard.Connect([this](const auto& league, const auto&) {
        const bool isOfThis = m_season && league->id == m_season->league->id;
        // another member has won points, so the alliance's rank may have changed
        if (isOfThis && IsActive()) AskStanding();
    });
}

std::string AllianceSeasonStrip::StandingKey() const
{
    const auto clan = AllianceManager::MyClan();
    // The key is empty if either the season or the alliance is missing.
    return m_season && clan ? m_season->league->id + " " + clan->id : "";
}

const QV_GameScore* AllianceSeasonStrip::OwnResult() const
{
    // Checking m_own matters too: before the first answer m_standingKey is empty, and so is the
    // key without a season.
    return m_own && m_standingKey == StandingKey() ? &*m_own : nullptr;
}

void AllianceSeasonStrip::AskStanding()
{
    SeasonStanding::RequestStanding(m_season, Bind(this, [this, key = StandingKey()](const QV_GameScore& own) {
                                        // The key was taken when asking. If the player has changed
                                        // alliance since, the answer belongs to the old one and is
                                        // dropped.
                                        if (key != StandingKey()) return;
                                        m_own = own;
                                        m_standingKey = key;
                                        ShowSeason(m_season);
                                    }));
}

void AllianceSeasonStrip::LoadSeasonRank()
{
    ShowPrizes(true);
    const QV_GameScore* own = OwnResult();
    // With a score of 0 the strip shows 0 points and hides the rank.
    const bool hasPlace = own && own->score > 0.0;
    labelRespect->SetText(Texts::Fill("{0:n0}", hasPlace ? own->score : 0.0));
    labelRank->Object().SetActive(hasPlace);
    if (hasPlace) labelRank->SetText(Texts::Format("k_REWARDS_RANK", own->rank));
}

void AllianceSeasonStrip::OnButton_Prizes()
{
    const QV_GameScore* own = OwnResult();
    // -1 stands for an unknown rank. Unlike in LoadSeasonRank, a result with 0 points still passes
    // on its rank.
    const EventStanding standing{.rank = own ? static_cast<double>(own->rank) : -1.0,
                                 .totalEntries = own ? own->totalEntries : -1};
    if (m_season) Popups::Open<PanelPopupEventRewards>(m_season, standing);
}
