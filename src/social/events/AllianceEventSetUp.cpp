#include "social/events/AllianceEventSetUp.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "modes/events/EventManager.h"
#include "player/save/PlayerSaveData.h"
#include "social/alliance/AllianceManager.h"
#include "social/events/AllianceEventProgressionData.h"

using Backend = QV_AsyncMultiplayer;

// At rest: what the alliance has done there already, and his score among the members of one that he has left.
AllianceEventSetUp::AllianceEventSetUp()
{
    PvEProgressionData::Install(eGameMode::ALLIANCE_EVENT, [](EventData& event, std::shared_ptr<EpisodeData> episode) {
        return std::shared_ptr<PvEProgressionData>(
            std::make_shared<AllianceEventProgressionData>(event, PvEProgressionData::Episodes{std::move(episode)}));
    });
    m_listening.push_back(EventManager::OnEventsAdded.Connect(Follow));
    m_listening.push_back(AllianceManager::OnJoinedClan.Connect([](const auto&) { Follow(); }));
    m_listening.push_back(AllianceManager::OnAllianceLeave.Connect(Follow));
}

void AllianceEventSetUp::SubmitZeroScore(const EventData& event)
{
    const bool isWar = event.mode == eGameMode::ALLIANCE_WAR;
    if (event.Status() != QV_LeagueStatus::Started || !(isWar || event.mode == eGameMode::ALLIANCE_SEASONS)) return;
    const std::string& league = event.league->id;
    if (Backend::IsInitialized())
        Backend::Instance()->UpdateProfileScores(Backend::userName, {{isWar ? "x10" : "x11", "+0"}}, league,
                                                 league + ";0;SubmittZeroScore;");
}

void AllianceEventSetUp::Follow()
{
    const auto clan = AllianceManager::MyClan();
    const std::string now = clan ? clan->id : std::string();
    for (const EventManager::EventPtr& event : EventManager::Current().All()) {
        const bool isSeason = event->mode == eGameMode::ALLIANCE_SEASONS,
                   isEvent = event->mode == eGameMode::ALLIANCE_EVENT;
        if (event->Status() != QV_LeagueStatus::Started || event->clanId == now || !(isSeason || isEvent)) continue;
        if (isSeason && !clan) continue; // what he has won there stays with it
        if (isSeason) SubmitZeroScore(*event);
        if (isEvent && event->bIsSelected) {
            event->m_PvEMode = nullptr;
            event->savedProgression.clear();
            event->bIsPlayed = event->IsPaidOnce = false;
        }
        event->clanId = now;
        PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
    }
}
