#include "social/alliance/EventPhases.h"

#include "backend/clans/ClanWrite.h"
#include "backend/clans/QV_Clan.h"
#include "core/balancing/GameVariables.h"
#include "core/helpers/StringIdentifier.h"
#include "engine/base/Contains.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "modes/events/EventManager.h"
#include "social/alliance/AllianceManager.h"
#include "social/alliance/AllianceMessage.h"

#include <algorithm>

using Phase = eAllianceActivityCustomMessageState;
using Part = std::pair<Phase, EventManager::EventPtr>;

static constexpr const char* toldKey = "EventPhases";

static std::string TagOf(const Part& part) { return AllianceMessage::TagOf(part.first, part.second->league->id); }

/// Returns what can be announced about the event now: its start (in the first half), that half of it is over (third
/// quarter), or that it ends soon (last quarter). For a season, it is too late to announce the start in the second
/// quarter, so the result is absent then.
static std::optional<Phase> PhaseOf(const EventData& event)
{
    const QV_League& league = *event.league;
    const auto left = static_cast<double>(league.TimeRemaining(GameManager::TimeInSeconds())) /
                      static_cast<double>(std::max<int64_t>(league.endTimeStamp - league.startTimeStamp, 1));
    const bool isSeason = event.mode == eGameMode::ALLIANCE_SEASONS;
    if (isSeason && left > 0.5 && left <= 0.75) return std::nullopt;
    if (left > 0.5) return isSeason ? Phase::SEASON_EVENT_START : Phase::NORMAL_EVENT_START;
    if (left > 0.25) return isSeason ? Phase::SEASON_EVENT_HALF : Phase::NORMAL_EVENT_HALF;
    return isSeason ? Phase::SEASON_EVENT_END_SOON : Phase::NORMAL_EVENT_END_SOON;
}

static bool IsAnnounced(const QV_Clan& clan, Phase phase, const std::string& league)
{
    const std::string tag = AllianceMessage::TagOf(phase, league);
    return std::ranges::any_of(clan.activities.GetActivities(ActivityType::CLAN_CUSTOM_MSG), [&](const auto& activity) {
        const auto* told = activity->template As<QV_ClanActivityCustomMessage>();
        return told && told->tag == tag;
    });
}

static std::vector<Part> UnannouncedPhases(const QV_Clan& clan)
{
    const auto& shown = GameVariables::Instance().m_allianceData;
    std::vector<Part> untold;
    for (const auto& [mode, isShown] : {std::pair(eGameMode::ALLIANCE_SEASONS, shown.ShowSeasonActivities),
                                        {eGameMode::ALLIANCE_EVENT, shown.ShowEventActivities}})
        if (isShown)
            for (const auto& event : EventManager::Current().GetEvents(mode, QV_LeagueStatus::Started))
                if (const auto phase = PhaseOf(*event); phase && !IsAnnounced(clan, *phase, event->league->id))
                    untold.emplace_back(*phase, event);
    return untold;
}

/// Announces in the alliance's feed that events have begun, are half over or end soon, unless another member's game has
/// done so. The feed only contains the latest messages, so the alliance also stores what was announced, as numbers of
/// phases and leagues of events: "5~Siegex7 4~LongNightx7".
void EventPhases::Announce()
{
    const auto clan = AllianceManager::MyClan();
    if (!clan || m_isAsking) return;
    std::vector<Part> untold = UnannouncedPhases(*clan);
    std::erase_if(untold, [&](const Part& part) { return m_known.contains(clan->id + TagOf(part)); });
    if (untold.empty()) return;
    m_isAsking = true;
    // events with their phases that no member's game has announced yet
    const auto first = std::make_shared<std::vector<Part>>();
    const auto merge = [untold, first](const ClanWrite::Texts& saved) {
        constexpr size_t most = 30;
        std::vector<std::string> told = Text::SplitWithoutEmpty(ClanWrite::TextAt(saved, toldKey), " ");
        for (const Part& part : untold)
            if (!Contains(told, TagOf(part))) first->push_back(part), told.push_back(TagOf(part));
        if (told.size() > most) told.erase(told.begin(), told.end() - most);
        return first->empty() ? ClanWrite::Texts() : ClanWrite::Texts{{toldKey, Text::Join(told, " ")}};
    };
    const auto end = [this, id = clan->id, untold, first](bool isWritten) {
        m_isAsking = false;
        if (!isWritten) return;
        for (const Part& part : untold) m_known.insert(id + TagOf(part));
        for (const auto& [phase, event] : *first)
            AllianceMessage::Post(phase, {event->league->name}, event->league->id);
    };
    ClanWrite::Run(StringIdentifier::ALLIANCE_EVENT_ACTIVITY_CLAN_LOCK, {toldKey}, merge, Bind(this, end));
}
