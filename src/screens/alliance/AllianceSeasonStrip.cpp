#include "screens/alliance/AllianceSeasonStrip.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "modes/events/EventData.h"
#include "screens/boards/PanelPopupEventRewards.h"
#include "social/season/SeasonStanding.h"
#include "ui/framework/popups/Popups.h"

void AllianceSeasonStrip::Describe(Fields& f)
{
    PanelMenuVersusSeasonObject::Describe(f);
    MEMBERS(f, &AllianceSeasonStrip::OnButton_Prizes);
    SKIPPED(f, m_season, m_own);
}

void AllianceSeasonStrip::ShowSeason(const std::shared_ptr<EventData>& season)
{
    m_season = season;
    PanelMenuVersusSeasonObject::EnableSeason(season);
}

void AllianceSeasonStrip::AskStanding()
{
    SeasonStanding::Ask(m_season, Bind(this, [this](const QV_GameScore& own) {
                            m_own = own;
                            ShowSeason(m_season);
                        }));
}

void AllianceSeasonStrip::LoadSeasonRank()
{
    PanelMenuVersusSeasonObject::LoadSeasonRank();
    const bool hasPlace = m_own && m_own->score > 0.0;
    labelRespect->SetText(Texts::Fill("{0:n0}", hasPlace ? m_own->score : 0.0));
    labelRank->Object().SetActive(hasPlace);
    if (hasPlace) labelRank->SetText(Texts::Format("k_REWARDS_RANK", Texts::Fill("{0:n0}", m_own->rank)));
}

void AllianceSeasonStrip::OnButton_Prizes()
{
    const EventStanding standing{.rank = m_own ? static_cast<double>(m_own->rank) : -1.0,
                                 .totalEntries = m_own ? m_own->totalEntries : -1};
    if (m_season) Popups::Open<PanelPopupEventRewards>(m_season, standing);
}
