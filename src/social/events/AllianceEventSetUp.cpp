#include "social/events/AllianceEventSetUp.h"

#include "backend/ScoreNames.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "fight/episodes/BattleGroupEpisodeData.h"
#include "game/GameManager.h"
#include "modes/events/EventManager.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "social/alliance/AllianceManager.h"
#include "social/events/AllianceEventProgressionData.h"
#include "social/events/CoopEventProgressionData.h"
#include "social/season/AllianceMapProgression.h"
#include "social/season/AllianceSeason.h"

using Backend = QV_AsyncMultiplayer;

static std::shared_ptr<PvEProgressionData> MakeProgression(EventData& event, std::shared_ptr<EpisodeData> episode)
{
    if (event.pveModeObjective == ePvEEventMode::EVENT_SET)
        return std::make_shared<AllianceEventProgressionData>(
            event, std::static_pointer_cast<BattleGroupEpisodeData>(episode));
    if (event.pveModeObjective == ePvEEventMode::COOP)
        return std::make_shared<CoopEventProgressionData>(event, episode);
    if (event.mode == eGameMode::PVE_EVENT)
        return std::make_shared<PvEProgressionData>(event, PvEProgressionData::Episodes{std::move(episode)});
    return std::make_shared<AllianceMapProgression>(event, PvEProgressionData::Episodes{std::move(episode)});
}

void AllianceEventSetUp::Describe(Fields& f) { SKIPPED(f, m_coopClans, m_updatedAt, m_listening); }

void AllianceEventSetUp::OnCreated()
{
    for (const eGameMode mode : {eGameMode::ALLIANCE_EVENT, eGameMode::PVE_EVENT})
        PvEProgressionData::Install(mode, MakeProgression);
    m_listening.Add(EventManager::OnEventsAdded, this, [] { OnAllianceChanged(false); });
    // an event may have begun
    m_listening.Add(EventManager::OnEventStatusChanged, this, [](auto&&...) { OnAllianceChanged(false); });
    m_listening.Add(EventManager::OnEventSelected, this, BeginEvent);
    // When the game starts, the profile is the first answer that tells the player's alliance. What the player wins from
    // then on counts for that alliance.
    m_listening.Add(Backend::OnGetProfileSuccessEvent, this, [](auto&&...) { OnAllianceChanged(false); });
    m_listening.Add(Backend::OnCreateClanSuccessEvent, this, [](auto&&...) { OnAllianceChanged(false); });
    m_listening.Add(AllianceManager::OnAllianceLeave, this, [] { OnAllianceChanged(true); });
}

void AllianceEventSetUp::BeginEvent(const EventManager::EventPtr& event)
{
    const bool isCrossedAlone =
        event->mode == eGameMode::ALLIANCE_EVENT && event->pveModeObjective != ePvEEventMode::EVENT_SET;
    if (!isCrossedAlone || event->bIsPlayed) return;
    AllianceSeason::Current().ResetCompletions();
    PlayerSaveData::MarkDirty(eSave::PROGRESSION);
}

/// Updates the events of alliances in all menus, so that sets end and results are sent whatever the player looks at.
void AllianceEventSetUp::OnFrame()
{
    constexpr double pause = 0.3;
    const double now = Time::RealSinceStart();
    const bool isAtLeisure = GameManager::m_state == eGameState::MENU && GameManager::IsInitializationComplete();
    if (now - m_updatedAt < pause || !isAtLeisure || !Backend::IsInitialized()) return;
    m_updatedAt = now;
    m_coopClans.Update();
    for (const EventManager::EventPtr& event : EventManager::Current().All()) {
        const bool isOfAlliance = event->mode == eGameMode::ALLIANCE_EVENT,
                   isOfGroup = event->pveModeObjective == ePvEEventMode::COOP && event->bIsSelected;
        if (event->Status() == QV_LeagueStatus::UpComing || !(isOfAlliance || isOfGroup)) continue;
        if (const auto sets = AllianceEventProgressionData::Of(event)) sets->Update();
        if (const auto coop = CoopEventProgressionData::Of(event)) coop->Update();
    }
}

void AllianceEventSetUp::SubmitZeroScore(const EventData& event)
{
    const bool isWar = event.mode == eGameMode::ALLIANCE_WAR;
    if (event.Status() != QV_LeagueStatus::Started || !(isWar || event.mode == eGameMode::ALLIANCE_SEASONS)) return;
    const std::string& league = event.league->id;
    if (Backend::IsInitialized())
        Backend::Instance()->UpdateProfileScores(Backend::userName,
                                                 {{isWar ? ScoreNames::progress : ScoreNames::loyalty, "+0"}}, league,
                                                 league + ";0;SubmittZeroScore;");
}

void AllianceEventSetUp::OnAllianceChanged(bool hasLeft)
{
    const auto clan = AllianceManager::MyClan();
    if (!clan && !hasLeft) return; // it isn't known yet whether the player is in an alliance
    const std::string now = clan ? clan->id : std::string();
    for (const EventManager::EventPtr& event : EventManager::Current().All()) {
        const bool isSeason = event->mode == eGameMode::ALLIANCE_SEASONS,
                   isEvent = event->mode == eGameMode::ALLIANCE_EVENT;
        if (event->Status() != QV_LeagueStatus::Started || event->clanId == now || !(isSeason || isEvent)) continue;
        if (isSeason && !clan) continue;
        if (isSeason) SubmitZeroScore(*event);
        if (isEvent) {
            const std::string own = event->m_PvEMode ? event->m_PvEMode->Pack() : event->savedProgression;
            event->m_PvEMode = nullptr;
            event->savedProgression = event->pveModeObjective == ePvEEventMode::EVENT_SET
                                          ? AllianceEventProgressionData::AfterLeaving(own, event->clanId)
                                          : std::string();
            // the map begins anew, so its rewards can be paid again
            RewardLedger::Current().Forget(event->KeyOf("way/"));
            event->bIsPlayed = event->IsPaidOnce = false;
            if (EventManager::EventBeingPlayed(event->mode) == event) PvEProgressionData::LeaveEvent(event->mode);
        }
        event->clanId = now;
        PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
    }
}
