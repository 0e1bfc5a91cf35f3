// The root of the game: it owns the managers and knows what is being played. Every folder may ask it, so it includes
// only the engine and its own enumerations. It sits on the object "GameManager" and outlives scenes. What it does by
// itself is written in WholeGame, above all others.
//
// A start goes from INTRO, where everything is loaded, over INITIALIZATION, where the player logs in, to the MENU.
#pragma once

#include "engine/base/Connections.h"
#include "engine/data/DateTime.h"
#include "engine/scene/Component.h"
#include "game/kinds/eGameMode.h"
#include "game/kinds/eGameState.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class EpisodeData;
class EpisodeNode;
class EventData;
class FightBase;
class ItemInfo;
class PricingItem;
enum class eAbilityCategoryType : int;
enum class eItemCategory : int;

class GameManager : public Component
{
public:
    GameManager();
    ~GameManager() override;

    inline static GameManager* m_instance = nullptr; // null without a game around
    inline static eGameState m_state = eGameState::NULL_;
    inline static eGameState m_statePrev = eGameState::NULL_;
    inline static int CurrentVersion = 0; // 1142 for 1.14.2
    /// There is a newer one, and a page where one gets it.
    static bool CheckForVersionUpdate();

    [[clang::no_destroy]] static inline constinit Event<eGameState, eGameState> OnStateChanged; // with the one before
    /// The player is known, and the menu is about to open.
    [[clang::no_destroy]] static inline constinit Event<> OnGameInitializationCompleted;
    /// The game was opened by an address, and its menu stands.
    [[clang::no_destroy]] static inline constinit Event<const std::string&> OnDeepLink;
    /// Prices are known. Raised once.
    [[clang::no_destroy]] static inline constinit Event<> OnSetStoreReff;

    // These are WholeGame's. Where there is none, as around a bare fight, they do nothing.

    /// Leads to the scene that belongs to the state. Forced, it is entered again.
    virtual void AttemptChangeState(eGameState, bool /*isForced*/) {}
    /// Ends this run of the game and begins at the intro again. Before the player is known, and after it.
    virtual void Restart() {}
    virtual void RelaunchGame() {}
    /// With what lies on the device by now: nothing is written any more. What is to change on it for another player
    /// does so once nobody hears any more what this one has asked for.
    virtual void StartOver(std::function<void()> /*change*/ = {}) {}
    /// Keeps the player's settings, which count from now on.
    virtual void SaveGameSettings() {}
    /// Called once the login has ended, one way or the other.
    virtual void OnInitializationCompleted(bool /*isNewProfile*/) {}

    // --- The game's clock: the server's where there is one, otherwise the device's

    static int64_t TimeInSeconds(); // since 1970
    static int64_t TimeInMilliSeconds();
    static DateTime DateTimeNow();
    /// When the game was started last on an earlier day; 0 where it never was. What was over by then is over for sure:
    /// the device's clock may be wrong today, and nobody is to lose anything by that.
    static int64_t LastDayOfPlay() { return m_instance ? m_instance->m_lastDayOfPlay : 0; }
    /// Once the save is there, and before this start is noted in it.
    void NoteLastDayOfPlay();
    /// The day of the first start, and the whole days since.
    static DateTime GetInstallDateTime();
    static int GetInstallDays();

    // --- The managers. WholeGameStart.cpp has their list; most classes hand out their own as Current().

    /// Null until it stands, and without a game around.
    template <class T> static T* Manager()
    {
        return static_cast<T*>(m_instance ? m_instance->Find(PlaceOf<T>()) : nullptr);
    }
    /// From now on, in place of the one before.
    template <class T> T& Own(std::shared_ptr<T> manager)
    {
        T& owned = *manager;
        Keep(PlaceOf<T>(), std::move(manager));
        return owned;
    }
    template <class T, class... Args> T& Make(Args&&... args)
    {
        return Own(std::make_shared<T>(std::forward<Args>(args)...));
    }

    // --- What is being played, from its choice to its result

    eGameMode m_gameMode = eGameMode::NONE;
    std::shared_ptr<EpisodeData> m_currentEpisode;
    std::shared_ptr<EpisodeNode> m_episodeNode;
    std::shared_ptr<FightBase> m_currentFight;
    int m_currentFightIndex = 0;
    float m_fightTime = 0.0f; // in seconds
    std::shared_ptr<EventData> m_PvEEvent, m_RTGEvent, m_CampaignEvent, m_AllianceEvent;

    // --- What the save keeps for others

    double m_fOverAllGameProgressionCount = 0.0; // grows with all that is won: the save with more of it is the newer
    std::string ModesUnlocked;                   // ";4;2;": their numbers
    int64_t SavedTimeForLastGiftSent = 0;
    int GiftsSentToday = 0;
    std::string m_DailyRewardSaveData_Month, m_DailyRewardSaveData_Week, m_DailyRewardSaveData_Holiday,
        m_DailyRewardSaveData_Beginner;

    // --- This run

    bool m_bFirstLaunch = false;        // ever, on this device
    bool m_updateVersionLaunch = false; // the first one of another version
    bool m_updateFromCT1 = false;       // of version 0.1.19
    bool m_updateFromCT2 = false;       // of version 0.2.13
    bool UnpackSaveInProgress = false;  // nothing is written meanwhile
    std::string m_prevLaunchDate;       // in seconds since 1970
    std::string m_countryCode;          // of the player; empty while it isn't known
    bool m_enableReplay = true;         // the player's settings
    bool m_enableHaptic = true;
    inline static bool IsLocalProfile = false; // the player has no account at the server yet

    inline static bool m_InstantiateSO = false; // packaged data is used through copies of its own
    bool m_IsEnhancementAdditive = false;       // all enhancements of a fight count, not only the last one

    // --- Services to the rest of the game

    /// What was won, weighted by its worth. Of MAX, the amount itself.
    void UpdateProgression(eItemCategory category, int subtype, float amount);
    /// Null while prices aren't known; the callback then comes when they are.
    std::shared_ptr<PricingItem> GetPricingToolItem(const std::string& id, std::function<void()> callback);
    /// Whether the fight that was just fought may be watched again.
    bool CanPlayReplay() const;
    /// Whether each stack of such abilities adds the damage once more, whatever their parameter.
    static bool OverrideAbilityParam(eAbilityCategoryType category);
    /// The next one in a random order, in which none comes twice before all have come.
    static std::string DummyOpponent();
    static std::string DummyOpponentZPL();
    /// How many the player has of whatever it is. Of loot cases, all together.
    int GetItemCountFromInventory(const ItemInfo& item) const;
    /// Something happened to him while he was away: he reads it in his inbox.
    static void PushInboxTextMessage(std::string title, std::string text);

    static bool IsInitializationComplete();
    static bool IsNetworkConnected();
    /// What every screen asks that shows other players or what a server has: whether he is logged in and connected.
    /// Where the game has no server he counts as both, and finds what this device knows.
    static bool IsOnline();
    /// The game may begin anew: that would cost him no fight, nor the one to which he is on his way with a friend.
    static bool MayBeginAnew();
    /// Once a start, whoever comes first.
    void QV_Part_2();

    // For those who also work without a game around them.
    static void SetMode(eGameMode mode)
    {
        if (m_instance) m_instance->m_gameMode = mode;
    }
    /// What a level has opened, or he has looked at, stays open, whichever level opens it later on.
    static bool IsUnlocked(eGameMode mode);
    static void Unlock(eGameMode mode);
    static eGameMode Mode() { return m_instance ? m_instance->m_gameMode : eGameMode::NONE; }
    static FightBase* CurrentFight() { return m_instance ? m_instance->m_currentFight.get() : nullptr; }

    void Describe(Fields& f) override;

private:
    static size_t NextPlace();
    template <class T> static size_t PlaceOf()
    {
        static const size_t place = NextPlace();
        return place;
    }
    void* Find(size_t place) const { return place < m_managers.size() ? m_managers[place].get() : nullptr; }
    void Keep(size_t place, std::shared_ptr<void> manager);

    std::vector<std::shared_ptr<void>> m_managers; // each class has its place
    bool m_hasRunPart2 = false;
    int64_t m_lastDayOfPlay = 0;
    std::vector<Connection> m_waitingForPrices;
};
