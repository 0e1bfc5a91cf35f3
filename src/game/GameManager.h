// The root of the game: it owns the managers and decides which state the game is in. Every folder may ask it, so it
// includes only the engine and its own enumerations.
#pragma once

#include "engine/base/Event.h"
#include "engine/data/DateTime.h"
#include "engine/scene/Component.h"
#include "game/kinds/eGameMode.h"
#include "game/kinds/eGameState.h"

#include <cstdint>
#include <memory>
#include <string>

class AbilityCategoryDetails;
class AchivementManager;
class AllianceBoostManager;
class AllianceSquadManager;
class AllianceWarManager;
class DailyQuestManager;
class EpisodeData;
class EpisodeNode;
class EventData;
class EventManager;
class FightBase;
class GameSettingsData;
class LocalPushNotificationManager;
class PlayerData;
class PlayerProfileData;
class PlayerProgressionData;
class PlayerSaveData;
class PromotionEvent;
class QuestCallbackManager;
class QuestSystemManager;
class RateUsManager;
class SeasonData;
class ShortcutManager;
class StoreDataManager;
class StoryModeManager;
class TagManager;
class TalentTreeManager;
class TimedEventsManager;
class TimedGachaManager;
class Warehouse;

// At rest: the start-up sequence, and most of the managers.
class GameManager : public Component
{
public:
    GameManager();
    ~GameManager() override;

    inline static GameManager* m_instance = nullptr; // null without a game around
    inline static eGameState m_state = eGameState::NULL_;
    inline static eGameState m_statePrev = eGameState::NULL_;

    static inline auto& OnStateChanged = *new Event<eGameState, eGameState>; // with the one before
    static inline auto& OnGameInitializationCompleted = *new Event<>;

    /// Leads to the scene that belongs to the state. Forced, it is entered again.
    void AttemptChangeState(eGameState state, bool isForced);

    // The game's clock: the server's where there is one, otherwise the device's.
    static int64_t TimeInSeconds(); // since 1970
    static int64_t TimeInMilliSeconds();
    static DateTime DateTimeNow();

    // The managers: null until they stand. Shared only so that this header needs none of them.
    std::shared_ptr<Warehouse> m_wareHouse;
    std::shared_ptr<TagManager> m_tagManager; // always there
    std::shared_ptr<PlayerData> m_playerData;
    std::shared_ptr<PlayerProfileData> m_playerProfileData;
    std::shared_ptr<PlayerSaveData> m_saveData;
    std::shared_ptr<GameSettingsData> m_gameSettingsData;
    std::shared_ptr<StoreDataManager> m_StoreDataManager;
    std::shared_ptr<TimedGachaManager> m_TimedGachaManager;
    std::shared_ptr<TimedEventsManager> m_TimedEventsManager;
    std::shared_ptr<StoryModeManager> m_storyModeMgr;
    std::shared_ptr<PlayerProgressionData> m_progressionData;
    std::shared_ptr<QuestCallbackManager> m_QuestCallbackMgr;
    std::shared_ptr<QuestSystemManager> m_QuestManager;
    std::shared_ptr<DailyQuestManager> m_DailyQuestManager;
    std::shared_ptr<AchivementManager> m_achivementManager;
    std::shared_ptr<EventManager> m_eventManager;
    std::shared_ptr<const AbilityCategoryDetails> m_abilityCategoryDetails;
    std::shared_ptr<TalentTreeManager> m_TalentTreeManager;
    std::shared_ptr<ShortcutManager> m_shortcutManager;
    std::shared_ptr<LocalPushNotificationManager> m_lpnManager;
    std::shared_ptr<RateUsManager> m_rateUsManager;
    std::shared_ptr<PromotionEvent> m_promotionEvent;
    std::shared_ptr<AllianceWarManager> m_allianceWarManager;
    std::shared_ptr<AllianceSquadManager> m_allianceSquadManager;
    std::shared_ptr<AllianceBoostManager> m_allianceBoostManager;

    // What is being played, from its choice to its result.
    eGameMode m_gameMode = eGameMode::NONE;
    std::shared_ptr<SeasonData> m_currentSeason;
    std::shared_ptr<EpisodeData> m_currentEpisode;
    std::shared_ptr<EpisodeNode> m_episodeNode;
    std::shared_ptr<FightBase> m_currentFight;
    int m_currentFightIndex = 0;
    float m_fightTime = 0.0f; // in seconds
    std::shared_ptr<EventData> m_PvEEvent, m_RTGEvent, m_CampaignEvent, m_AllianceEvent, m_VexholdEvent;

    double m_fOverAllGameProgressionCount = 0.0; // grows with everything won: the save that has more of it is the newer

    inline static bool m_InstantiateSO = false; // packaged data is used through copies of its own
    bool m_IsAbilityAdditive = true;            // values of abilities add up
    bool m_IsEnhancementAdditive = false;       // those of their enhancements too, which multiply otherwise

    // For those who also work without a game around them.
    static void SetMode(eGameMode mode)
    {
        if (m_instance) m_instance->m_gameMode = mode;
    }
    // At rest: the countries where players may join one.
    static bool AllowAlliance() { return true; }
    static eGameMode Mode() { return m_instance ? m_instance->m_gameMode : eGameMode::NONE; }
    static FightBase* CurrentFight() { return m_instance ? m_instance->m_currentFight.get() : nullptr; }
};
