/*
 * Shows the running season with the alliance's boosts and keeps its ranks up to date while the
 * panel lives. EnableSeason is the entry: it stops the earlier routine, shows the season and, if
 * there is one, fills the labels, listens for changes of the multiplier and starts asking for
 * ranks. The buttons only open popups.
 */
#include "screens/allianceevents/PanelMenuAllianceSeasonObject.h"

#include "backend/clans/QV_Clan.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/events/EventData.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "screens/alliance/popups/PanelPopupAllianceLeaderboard.h"
#include "screens/boosts/PanelPopupMultiplier.h"
#include "social/season/AllianceBoostManager.h"
#include "ui/framework/Badge.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelPopupInfoList.h"

LISTED_COMPONENT(PanelMenuAllianceSeasonObject);

void PanelMenuAllianceSeasonObject::Describe(Fields& f)
{
    AllianceSeasonStrip::Describe(f);
    MEMBERS(f, labelMultiplier, objBadge, labelResriction, &PanelMenuAllianceSeasonObject::OnButton_Multiplier,
            &PanelMenuAllianceSeasonObject::OnButton_Alliances, &PanelMenuAllianceSeasonObject::OnButton_Info);
    SKIPPED(f, m_refreshing, m_multiplier);
}

void PanelMenuAllianceSeasonObject::EnableSeason(const std::shared_ptr<EventData>& season)
{
    // Stopped before anything else, so that no routine goes on asking for ranks when the season is
    // null, and two never run side by side.
    m_refreshing.Stop();
    ShowSeason(season);
    if (!season) return;
    // LoadRestriction reads Season() without a check for null, so it has to stay below both
    // ShowSeason and the return above.
    LoadRestriction();
    UpdateMultiplier();
    m_multiplier = AllianceBoostManager::OnMultiplierChanged.Connect([this] { UpdateMultiplier(); });
    m_refreshing = StartRoutine(DelayedUpdateSeasonLB());
}

/// Asks for the season's ranks regularly; more often without the alliance's chat, which otherwise tells of other
/// members' points.
Routine PanelMenuAllianceSeasonObject::DelayedUpdateSeasonLB()
{
    const auto clan = PanelMenuAllianceBase::MyClan();
    const int seconds = PanelMenuAllianceBase::Rules().leaderboards_refresh_time_sec;
    // Half the time is rounded up: 45 seconds become 23, and 1 second stays 1 instead of becoming
    // 0. The wait is chosen once, so a chat that connects later only counts after the next
    // EnableSeason.
    const float wait = static_cast<float>(clan && clan->IsChatConnected() ? seconds : (seconds + 1) / 2);
    // Checked again after each wait, so the routine ends by itself once the season is over or
    // gone.
    while (Season() && Season()->Status() == QV_LeagueStatus::Started) {
        AskStanding();
        co_await Seconds(wait);
    }
}

void PanelMenuAllianceSeasonObject::LoadRestriction()
{
    const auto clan = PanelMenuAllianceBase::MyClan();
    const int members = clan ? clan->memberCount : 0, least = Season()->modeData.memberCountRestriction;
    // A minimum of 1 is met by any alliance with a member, so the label is only shown from 2
    // upwards.
    labelResriction->Object().SetActive(least > 1);
    labelResriction->SetText(Texts::Format("k_AL_SEASON_RESTRICTION",
                                           Text::Format(members < least ? "[FF9C8C]{0}[-]" : "[6BE38A]{0}[-]", members),
                                           least));
}

void PanelMenuAllianceSeasonObject::UpdateMultiplier()
{
    labelMultiplier->SetText(Texts::Fill("x{0:0.0#}", AllianceBoostManager::AllianceMultiplier()));
    objBadge->Show(static_cast<int>(AllianceBoostManager::GetWaiting().size()));
}

void PanelMenuAllianceSeasonObject::OnButton_Multiplier() { Popups::Open<PanelPopupMultiplier>(); }

void PanelMenuAllianceSeasonObject::OnButton_Alliances()
{
    if (Season()) Popups::Open<PanelPopupAllianceLeaderboard>(Season());
}

void PanelMenuAllianceSeasonObject::OnButton_Info() { Explain(); }

void PanelMenuAllianceSeasonObject::Explain()
{
    PanelPopupInfoList::Pages pages;
    // The seven keys stand for the same pages as the seven textures below, in the same order. The
    // numbers have gaps, so they can't be counted up in a loop.
    for (const char* number : {"1", "2", "3", "4", "5", "9", "11"})
        pages.keys.push_back(std::string("k_POP_AL_SEASON_INFO_") + number);
    pages.textures = {"AllianceSeasonInfoSeason",   "AllianceSeasonInfoPoints",   "AllianceSeasonInfoRank",
                      "AllianceSeasonInfoEligible", "AllianceSeasonInfoComplete", "AllianceSeasonInfoEnergy",
                      "FeatureSuperstarInfo"};
    Popups::Open<PanelPopupInfoList>(Texts::Get("k_POP_AL_SEASON_TITLE"), pages);
}
