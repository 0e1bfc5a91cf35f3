#include "screens/war/PanelMenuAllianceWarSeasonObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "modes/events/EventData.h"
#include "screens/boards/PanelPopupEventRewards.h"
#include "social/season/SeasonStanding.h"
#include "social/war/AllianceWarManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

#include <utility>

LISTED_COMPONENT(PanelMenuAllianceWarSeasonObject);

void PanelMenuAllianceWarSeasonObject::Describe(Fields& f)
{
    PanelMenuVersusSeasonObject::Describe(f);
    MEMBERS(f, &PanelMenuAllianceWarSeasonObject::OnButton_Prizes, &PanelMenuAllianceWarSeasonObject::OnButton_Info);
    SKIPPED(f, m_season, m_own, m_askedAt, m_hadResult);
}

void PanelMenuAllianceWarSeasonObject::EnableSeason(const std::shared_ptr<EventData>& season)
{
    constexpr int64_t fresh = 30; // seconds
    m_season = season;
    ShowSeason();
    const int64_t now = GameManager::TimeInSeconds();
    const bool hasResult = AllianceWarManager::Instance()->ResultInfo() != nullptr; // which counts for the season
    if (!season || (std::exchange(m_hadResult, hasResult) == hasResult && now - m_askedAt < fresh)) return;
    m_askedAt = now;
    SeasonStanding::Ask(season, Bind(this, [this](const QV_GameScore& own) {
                            m_own = own;
                            ShowSeason();
                        }));
}

void PanelMenuAllianceWarSeasonObject::ShowSeason()
{
    PanelMenuVersusSeasonObject::EnableSeason(m_season);
    buttonLeaderboard->SetActive(false); // its place stands here
}

void PanelMenuAllianceWarSeasonObject::LoadSeasonRank()
{
    PanelMenuVersusSeasonObject::LoadSeasonRank();
    const bool hasPlace = m_own && m_own->score > 0.0;
    labelRespect->SetText(Texts::Fill("{0:n0}", hasPlace ? m_own->score : 0.0));
    labelRank->Object().SetActive(hasPlace);
    if (hasPlace) labelRank->SetText(Texts::Format("k_REWARDS_RANK", Texts::Fill("{0:n0}", m_own->rank)));
}

void PanelMenuAllianceWarSeasonObject::OnButton_Prizes()
{
    const EventStanding standing{.rank = m_own ? static_cast<double>(m_own->rank) : -1.0};
    if (m_season) Popups::Open<PanelPopupEventRewards>(m_season, standing);
}

void PanelMenuAllianceWarSeasonObject::OnButton_Info()
{
    Popups::Open<PanelPopupOk>(Texts::Get("k_WAR_TITLE"), Texts::Get("k_WAR_INFO"), false);
}
