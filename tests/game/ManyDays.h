// Runs the whole game on dates that the test chooses, with a player who uses everything that depends on the date.
#pragma once

#include "engine/data/DateTime.h"
#include "fight/episodes/EpisodeNode.h"
#include "game/StartedGame.h"
#include "modes/NodeWon.h"
#include "modes/events/EventManager.h"
#include "modes/events/PvEProgressionData.h"
#include "modes/quests/DailyQuestManager.h"
#include "modes/quests/QuestCallbackManager.h"
#include "modes/quests/QuestSystemManager.h"
#include "player/PlayerData.h"
#include "player/calendars/QV_DailyReward.h"
#include "player/save/PlayerSaveData.h"

class ManyDays : public GameTest
{
protected:
    static constexpr int64_t day = 86'400;

    ManyDays()
    {
        DateTime::SetClock([this] { return DateTime::FromUnixSeconds(static_cast<double>(now)); });
    }
    ~ManyDays() override { DateTime::SetClock({}); }

    void StartAgainAt(int64_t time)
    {
        GameManager::Manager<PlayerSaveData>()->Save(true, false, true);
        now = time;
        GameManager::m_instance->StartOver();
        ASSERT_NO_FATAL_FAILURE(PassTitle());
        UiPlayer::RunSeconds(2.0f);
    }

    /// Claims every reward that tasks and calendars offer now.
    static void ClaimAll()
    {
        for (const QV_DailyReward::Calendar calendar : QV_DailyReward::all)
            QV_DailyReward::Current().ClaimReward(calendar);
        QuestSystemManager& quests = QuestSystemManager::Current();
        // Claims the season's rewards now. Otherwise, they would arrive in the inbox once the season seems over.
        if (const auto* season = quests.GetValidSeasonQuest())
            for (size_t task = 0; task < season->quest->m_QuestTasks.size(); ++task) quests.Claim(*season, task);
        DailyQuestManager& daily = DailyQuestManager::Current();
        for (size_t task = 0; task < daily.GetQuest(eQuestType::DAILY_QUEST)->m_QuestTasks.size(); ++task)
            daily.Claim(eQuestType::DAILY_QUEST, task);
    }

    /// Wins everything up to the end of the map.
    static void WalkThrough(MapProgression& way)
    {
        const ModeProgression::Place begun = way.GetPlace();
        const auto isThere = [&] {
            const ModeProgression::Place place = way.GetPlace();
            return place.episode == begun.episode && place.difficulty == begun.difficulty && place.node >= begun.node;
        };
        for (int step = 0, last = -1; step < 30 && isThere() && way.m_currentNodeIndex != last; ++step) {
            last = way.m_currentNodeIndex;
            if (!WinNode(way, last)) return;
        }
    }

    static void PlayEvents(double points)
    {
        EventManager& events = EventManager::Current();
        for (const auto& event : EventManager::Events(events.All())) {
            if (event->Status() != QV_LeagueStatus::Started || !events.SelectEvent(event)) continue;
            events.SubmitScore(*event, points);
            const auto way = PvEProgressionData::Of(event);
            if (!way || way->m_currentDifficultyIndex >= 0) continue;
            PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 5000, "");
            way->EnterDifficulty(0, [&](bool isIn) {
                if (isIn) WalkThrough(*way);
            });
        }
        for (int i = 0; i < 3; ++i) {
            Happening::OnDone({.type = eQuestTaskTypes::OPEN_LOOTCASE});
            Happening::OnDone({.type = eQuestTaskTypes::FIGHT_WIN_FIGHT_TYPE});
            Happening::OnDone({.type = eQuestTaskTypes::PLAY_ONE_MATCH});
        }
        UiPlayer::RunSeconds(1.5f);
    }

    int64_t now = 1'798'000'000;
};
