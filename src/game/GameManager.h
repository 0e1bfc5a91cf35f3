// The root of the game: it owns the managers and knows the current mode and fight. Every folder may use it, so it
// includes only the engine and its own enumerations. It sits on the object "GameManager" and outlives scenes. The
// game's own actions are in WholeGame, above all other folders.
//
// A start goes from INTRO, where everything is loaded, through INITIALIZATION, where the player logs in, to the MENU.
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

    // the game's only manager; null if a fight runs without the rest of the game (BareFight)
    inline static GameManager* m_instance = nullptr;
    inline static eGameState m_state = eGameState::NULL_;
    inline static eGameState m_statePrev = eGameState::NULL_;
    inline static int CurrentVersion = 0; // version 1.14.2 is stored as 1142
    /// Whether there is a newer version, and a page for downloading it.
    static bool CheckForVersionUpdate();

    // raised when the game's state has changed, with the new state and the previous one
    [[clang::no_destroy]] static inline constinit Event<eGameState, eGameState> OnStateChanged;
    /// Raised when the player is known and the menu is about to open.
    [[clang::no_destroy]] static inline constinit Event<> OnGameInitializationCompleted;
    /// Raised once the menu exists, with the link by which the game was opened.
    [[clang::no_destroy]] static inline constinit Event<const std::string&> OnDeepLink;
    /// Raised once, when prices are known.
    [[clang::no_destroy]] static inline constinit Event<> OnSetStoreReff;

    // The functions below are implemented by WholeGame. Without it, as in a BareFight, they do nothing.

    /// Loads the scene of the state. `isForced` loads it again if the game is in that state already.
    virtual void AttemptChangeState(eGameState, bool /*isForced*/) {}
    /// Restart and RelaunchGame begin again at the intro, without ending the program: Restart before the player is
    /// known, RelaunchGame afterwards.
    virtual void Restart() {}
    virtual void RelaunchGame() {}
    /// Begins again from the files on the device, without saving first. `change` may replace these files by another
    /// player's. It is called once no answers to the current player's requests can arrive any more.
    virtual void StartOver(std::function<void()> /*change*/ = {}) {}
    /// Saves the player's settings and applies them.
    virtual void SaveGameSettings() {}
    /// Called once the login has succeeded or failed.
    virtual void OnInitializationCompleted(bool /*isNewProfile*/) {}

    // --- The game's clock: the server's where there is one, otherwise the device's

    static int64_t TimeInSeconds(); // the game's time, in seconds since 1970
    static int64_t TimeInMilliSeconds();
    static DateTime DateTimeNow();
    /// The time of the last start on an earlier day; 0 if there was none. Passes and items whose time is over are only
    /// deleted if it had ended by then, since the device's clock may be wrong today.
    static int64_t LastDayOfPlay() { return m_instance ? m_instance->m_lastDayOfPlay : 0; }
    /// Notes when the game was last started on an earlier day. Called once the save is loaded, before this start is
    /// noted in it.
    void StoreLastDayOfPlay();
    /// The day of the first start, and the whole days since then.
    static DateTime GetInstallDateTime();
    static int GetInstallDays();

    // --- The managers. WholeGameStart.cpp has their list; most classes hand out their own as Current().

    /// Returns the manager of this class. Null until it is made, and if there is no game manager.
    template <class T> static T* Manager()
    {
        return static_cast<T*>(m_instance ? m_instance->Find(PlaceOf<T>()) : nullptr);
    }
    /// Sets the manager, which replaces the earlier one.
    template <class T> T& SetManager(std::shared_ptr<T> manager)
    {
        T& owned = *manager;
        Keep(PlaceOf<T>(), std::move(manager));
        return owned;
    }
    template <class T, class... Args> T& Make(Args&&... args)
    {
        return SetManager(std::make_shared<T>(std::forward<Args>(args)...));
    }

    // --- The current mode and fight, from its choice to its result

    eGameMode m_gameMode = eGameMode::NONE;
    std::shared_ptr<EpisodeData> m_currentEpisode;
    std::shared_ptr<EpisodeNode> m_episodeNode;
    std::shared_ptr<FightBase> m_currentFight;
    int m_currentFightIndex = 0;
    float m_fightTime = 0.0f; // how long the last fight lasted, in seconds
    std::shared_ptr<EventData> m_PvEEvent, m_RTGEvent, m_CampaignEvent, m_AllianceEvent;

    // --- Values that the save stores for other classes

    // grows with all rewards; of two saves, the one with the larger value is newer
    double m_fOverAllGameProgressionCount = 0.0;
    std::string ModesUnlocked; // numbers of the unlocked modes, such as ";4;2;"
    int64_t SavedTimeForLastGiftSent = 0;
    int GiftsSentToday = 0;
    std::string m_DailyRewardSaveData_Month, m_DailyRewardSaveData_Week, m_DailyRewardSaveData_Holiday,
        m_DailyRewardSaveData_Beginner;

    // --- Since the game's last start

    bool m_bFirstLaunch = false;        // whether this is the first start on this device
    bool m_updateVersionLaunch = false; // whether this is the first start since the game was updated
    bool m_updateFromCT1 = false;       // whether the game was updated from version 0.1.19
    bool m_updateFromCT2 = false;       // whether the game was updated from version 0.2.13
    bool UnpackSaveInProgress = false;  // true while a save is being read; meanwhile, none is written
    std::string m_prevLaunchDate;       // time of the previous start, in seconds since 1970
    std::string m_countryCode;          // the player's country; empty while it isn't known
    bool m_enableReplay = true;         // the player's setting for replays of fights; the next one is for vibration
    bool m_enableHaptic = true;
    inline static bool IsLocalProfile = false; // whether the player has no account on the server yet

    // whether code that changes packaged data gets a copy of it, so that the original stays as it was
    inline static bool m_InstantiateSO = false;
    bool m_IsEnhancementAdditive = false; // true: all enhancements of a fight apply; false: only the last one

    // --- Services to the rest of the game

    /// Counts an item that the player has got towards the overall progress. `amount`: how many; each kind of item has
    /// its own weight. For the category MAX, `amount` is added as it is.
    void UpdateProgression(eItemCategory category, int subtype, float amount);
    /// Returns the price of a product. Null while prices aren't known; `callback` is called when they are.
    std::shared_ptr<PricingItem> GetPricingToolItem(const std::string& id, std::function<void()> callback);
    /// Whether the last fight can be replayed.
    bool CanPlayReplay() const;
    /// Whether abilities of this category ignore their own parameter: each adds the whole damage of the hit once more.
    /// If an ability runs several times at once, it does so as many times.
    static bool OverrideAbilityParam(eAbilityCategoryType category);
    /// The name of the next made-up opponent. The order is random, and no name is repeated before all have appeared.
    static std::string DummyOpponent();
    static std::string DummyOpponentZPL();
    /// How many of these items the player has. For loot cases, the sum of all kinds.
    int GetItemCountFromInventory(const ItemInfo& item) const;
    /// Puts a message into the player's inbox about something that happened while the player was away.
    static void PushInboxTextMessage(std::string title, std::string text);

    static bool IsInitializationComplete();
    static bool IsNetworkConnected();
    /// Whether the player is logged in and connected. Every screen that shows other players or a server's data checks
    /// this. In a game without a server it is always true, and the data of this device is used.
    static bool IsOnline();
    /// Whether the game can start again without interrupting a fight, or a player who is about to play against a
    /// friend.
    static bool MayBeginAnew();
    /// Tells everybody who waits for prices that they are known (OnSetStoreReff). Only the first call has an effect.
    void QV_Part_2();

    // The functions below also work without a game manager.
    static void SetMode(eGameMode mode)
    {
        if (m_instance) m_instance->m_gameMode = mode;
    }
    /// Whether the mode has been opened: by a level or, for alliances, by the player's first look at them. It then
    /// stays open, even if a later version opens it at another level.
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

    std::vector<std::shared_ptr<void>> m_managers; // one manager of each class, at the index of its class
    bool m_hasRunPart2 = false;
    int64_t m_lastDayOfPlay = 0;
    std::vector<Connection> m_waitingForPrices;
};
