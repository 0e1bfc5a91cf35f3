/*
 * Builds the table by which the save is packed and loaded: an entry for each section, with its
 * key, the marks that it is packed for and the functions that fetch its data from the managers or
 * hand it back. The load functions change the live game as they read and return whether the data
 * was sound. The `tell` functions instead put facts about a save into a SavedProgress and leave
 * the current player alone.
 */
#include "game/SaveSections.h"

#include "backend/LeagueSource.h"
#include "backend/QV_Player.h"
#include "backend/UserNames.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/data/PackedText.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "game/GameManager.h"
#include "modes/events/EventManager.h"
#include "modes/events/RoadToGloryLeagues.h"
#include "modes/quests/AchivementManager.h"
#include "modes/quests/CollectionManager.h"
#include "modes/quests/DailyQuestManager.h"
#include "modes/quests/QuestSystemManager.h"
#include "modes/story/StoryModeManager.h"
#include "modes/versus/FoundOpponents.h"
#include "modes/versus/PvPRivalProgressionData.h"
#include "online/AsyncGameManager.h"
#include "online/KeptRequests.h"
#include "online/SavedCloudPref.h"
#include "player/PlayerData.h"
#include "player/calendars/QV_DailyRewardManager.h"
#include "player/inbox/PlayerInbox.h"
#include "player/profile/ProfileScores.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/rewards/PendingRewards.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/SyncInfo.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/talents/TalentTreeManager.h"
#include "roster/teams/TeamSystem.h"
#include "services/platform/Device.h"
#include "shop/StoreDataManager.h"
#include "social/alliance/AllianceManager.h"
#include "social/season/AllianceSeason.h"

#include <algorithm>

namespace {

using Section = PlayerSaveData::Section;

// The game manager must exist before a section is packed or loaded, since its pointer isn't
// checked here.
GameManager& Manager() { return *GameManager::m_instance; }
PlayerData& Player() { return PlayerData::Current(); }
StoryModeManager& Stories() { return StoryModeManager::Current(); }

/// Loading is spread over several frames, since there can be hundreds of characters.
Routine LoadCharacters(Json value, bool& isSound)
{
    // A budget of 6 milliseconds a frame. At 60 frames a second, a frame has about 16.7, so the
    // rest is left for drawing and other work.
    constexpr double secondsAFrame = 0.006;
    double begun = Time::RealSinceStart();
    // The caller's flag is written through a reference, even after pauses, so it must live until
    // the routine ends. Its value is final only then.
    isSound = value.IsText();
    // The old characters go first, so that none of them mix with those of the save. Until the
    // routine ends, the list is incomplete.
    Player().ForgetCharacters();
    for (const std::string& entry : Text::SplitWithoutEmpty(value.Text(), "~")) {
        // A damaged entry makes the result false, but the entries after it are still loaded.
        isSound &= Player().LoadCharacter(entry);
        // The time is checked after loading, so each frame gets at least one character, however
        // slow it is.
        if (Time::RealSinceStart() - begun < secondsAFrame) continue;
        co_await NextFrame();
        begun = Time::RealSinceStart();
    }
}

/// Returns an object of this class with the data from a packed text. Used for saves other than the player's current
/// one.
template <class Owner> Owner Read(const std::string& packed)
{
    // A fresh object takes the data, so the current player's own stays untouched. The result of
    // loading is dropped: a damaged text yields whatever the object holds afterwards.
    Owner owner;
    (void)owner.LoadData(packed);
    return owner;
}

void AddLevel(const std::string& packed, SavedProgress& progress)
{
    progress.level = Read<XpLevels>(packed).GetCurrentXpLevel();
}

void AddMoneyTo(const std::string& packed, SavedProgress& progress)
{
    const auto wallet = Read<PlayerWallet>(packed);
    progress.gold = static_cast<double>(wallet.Gold());
    // Unlike `gold`, this counts what was credited, and it adds both currencies one to one: 500
    // credited gold and 20 credited cash give 520.
    progress.earned =
        static_cast<double>(wallet.TotalCredited(eCurrency::Gold) + wallet.TotalCredited(eCurrency::Cash));
}

void AddWrestlers(const std::string& packed, SavedProgress& progress)
{
    // Counts the entries without loading them, by the separator that LoadCharacters uses. "a~b~"
    // gives 2, since empty entries are left out.
    progress.wrestlers = static_cast<int>(Text::SplitWithoutEmpty(packed, "~").size());
}

// Has no data of its own: Pack hands over the game manager's fields. One method thus serves both
// directions, writing them in PackedText::Write and setting them in PackedText::Read.
struct Gifts
{
    void Pack(PackedText& f)
    {
        // The order of these calls is the order of the fields in the save. Swapping them would
        // misread existing saves.
        f(Manager().SavedTimeForLastGiftSent);
        f(Manager().GiftsSentToday);
    }
};

Json PackProgression()
{
    // LoadProgression reads the same keys, so a key changed here must change there too. The
    // stories get the whole object, since they add members of their own.
    Json progression = Json::Object();
    const PlayerProgressionData& data = PlayerProgressionData::Current();
    progression.Set("tutorial", GameManager::Manager<TutorialProgressionData>()->Pack());
    Stories().PackProgression(progression);
    progression.Set("storeData", data.m_StoreData.Pack());
    progression.Set("storeDataRefreshChar", data.m_StoreData.PackRefreshChar());
    progression.Set("subscriptionData", data.m_SubscriptionData.Pack());
    progression.Set("offerData", data.m_OfferData.Pack());
    progression.Set("pveCommonData", data.m_pveCommonData.Pack());
    progression.Set("allianceCommonData", data.m_allianceEventCommonData.Pack());
    progression.Set("unfinishedFightData", data.m_unFinishedFightData.Pack());
    progression.Set("PvPProgression", data.m_PvPProgressionData.Pack());
    progression.Set("pvpRivalMode", PvPRivalProgressionData::Current()->Pack());
    progression.Set("foundOpponents", FoundOpponents::Current().Pack());
    progression.Set(AllianceSeason::saveKey, AllianceSeason::Current().Pack());
    return progression;
}
bool LoadProgression(const Json& value)
{
    PlayerProgressionData& data = PlayerProgressionData::Current();
    // The tutorial is loaded only if the value is an object. The parts below are joined with &=,
    // which evaluates its right side in any case, so one damaged part doesn't keep the others from
    // loading.
    bool isSound = value.IsObject() && GameManager::Manager<TutorialProgressionData>()->Load(value["tutorial"]);
    isSound &= data.m_StoreData.Load(value["storeData"].Text());
    isSound &= Stories().LoadProgression(value);
    // Must follow the loading of the store data that it checks. The store manager is asked about
    // each key through the function passed here.
    data.m_StoreData.ValidateData([](const std::string& key) { return StoreDataManager::Current().IsUnlimited(key); });
    isSound &= data.m_StoreData.LoadRefreshChar(value["storeDataRefreshChar"].Text());
    // Comes after both store parts are loaded, since it works from them. Without a store manager,
    // this step is left out.
    if (auto* store = GameManager::Manager<StoreDataManager>()) store->RestoreWrestlers(data.m_StoreData);
    isSound &= data.m_SubscriptionData.Load(value["subscriptionData"].Text());
    isSound &= data.m_OfferData.Load(value["offerData"].Text());
    // The results of this part and the next two aren't counted, so trouble in them doesn't make
    // the section unsound. The same holds for the found opponents and the season below.
    data.m_pveCommonData.Load(value["pveCommonData"].Text());
    data.m_allianceEventCommonData.Load(value["allianceCommonData"].Text());
    data.m_unFinishedFightData.Load(value["unfinishedFightData"].Text());
    isSound &= data.m_PvPProgressionData.Load(value["PvPProgression"].Text());
    isSound &= PvPRivalProgressionData::Current()->Load(value["pvpRivalMode"].Text());
    FoundOpponents::Current().Load(value["foundOpponents"]);
    AllianceSeason::Current().Load(value[AllianceSeason::saveKey].Text());
    return isSound;
}

/// The account to which the save belongs. A player who is logged out keeps it, so progress made in that time makes this
/// save newer than the server's copy.
SyncInfo Account()
{
    const PlayerSaveData& save = *GameManager::Manager<PlayerSaveData>();
    SyncInfo account = save.GetLocalSyncInfo().value_or(SyncInfo());
    // The device's clock may be behind the server's. The save keeps its later time, so that progress made offline
    // doesn't look older than the server's copy.
    const double before = QV_AsyncMultiplayer::IsTimerInitialized() ? 0.0 : account.timeStampSec;
    // Without news the old time stays. Example with news: the saved time is 1500 and the clock
    // says 1000. Before the timer is initialized, the result is 1500; afterwards `before` is 0 and
    // the result is 1000.
    if (save.HasNews()) account.timeStampSec = std::max(static_cast<double>(GameManager::TimeInSeconds()), before);
    account.progression = Manager().m_fOverAllGameProgressionCount;
    // Without the online part, the id, name and type stay as they were in the stored sync info, or
    // at their defaults if there was none.
    if (!QV_AsyncMultiplayer::IsInitialized()) return account;
    const QV_Player& player = *QV_AsyncMultiplayer::Instance()->player;
    account.uniqueID = player.vx_id;
    account.userName = player.userName;
    account.uType = static_cast<int>(player.uType);
    return account;
}
bool LoadAccount(const std::string& text)
{
    SyncInfo account;
    bool isSound = account.Load(text);
    // A count of zero or less is taken as missing, so it can't wipe out the present one.
    if (account.progression > 0.0) Manager().m_fOverAllGameProgressionCount = account.progression;
    return isSound;
}

/// Loads a section that consists of a single text.
template <class Load> auto FromText(Load load)
{
    // A value that isn't text fails here without reaching `load`. The returned function holds its
    // own copy of `load`, so a temporary lambda may be passed.
    return [load](const Json& value) { return value.IsText() && load(value.Text()); };
}

/// Makes a section of the save that contains all data of a manager.
template <class Manager> Section Of(const char* key, eSave mark)
{
    // Here `Manager` is the template's class and hides the function of that name. Its current
    // object is looked up at each call, not when the table is built.
    return {.key = key,
            .packedFor = mark,
            .pack = [] { return Manager::Current().Pack(); },
            .load = [](const Json& saved) { return Manager::Current().Load(saved); }};
}

/// The list of paid rewards. It must be the first section, since loading other sections of older saves adds entries to
/// it.
Section Ledger()
{
    Section ledger = Of<RewardLedger>(RewardLedger::saveKey, eSave::PENDING_REWARDS);
    // Gets the whole save rather than its own section, because the answer also depends on the
    // version, which is found in the player's data.
    ledger.isLost = [](const Json& save) {
        return RewardLedger::IsLostIn(save[RewardLedger::saveKey], PlayerData::VersionIn(save["myPlayerData"].Text()));
    };
    return ledger;
}

Section Messages()
{
    Section inbox = Of<PlayerInbox>(PlayerInbox::saveKey, eSave::PENDING_REWARDS);
    inbox.hasMembers = true;
    return inbox;
}

/// A section for a calendar of daily rewards, whose text is read later by its owner.
Section Calendar(const char* name, std::string GameManager::* text)
{
    // The pointer to a member selects one of the game manager's texts, so one function can serve
    // several calendars. An empty text is packed as null.
    return {.key = std::string("DailyRewardSaveData_RewardData_") + name,
            .packedFor = eSave::DAILY_REWARD,
            .pack = [text] { return (Manager().*text).empty() ? Json() : Json(Manager().*text); },
            .load = FromText([text](const std::string& saved) {
                // The text is kept even if the check below fails. The manager in that check is
                // temporary and serves to tell whether the text can be read.
                Manager().*text = saved;
                return QV_DailyRewardManager({}, false).LoadString(saved);
            })};
}

Section Tasks(const char* key, eQuestType type, eSave mark)
{
    // The functions run after this call has ended, so they hold `type` by value.
    return {.key = key,
            .packedFor = mark,
            .pack = [type] { return DailyQuestManager::Current().Pack(type); },
            .load = [type](const Json& saved) { return DailyQuestManager::Current().Load(type, saved); }};
}

/// Loads the list of unlocked modes. Modes that the player's level opens are available even if the list lacks them.
bool LoadModes(const std::string& modes)
{
    // Digits and semicolons are allowed: "1;4;7" replaces the present list, while "1,4" is refused
    // and leaves it alone. An empty list passes too.
    bool isSound = modes.find_first_not_of("0123456789;") == std::string::npos;
    if (isSound) Manager().ModesUnlocked = modes;
    return isSound;
}

/// Notes whether the save belongs to a player without an account. It then contains an id of this device instead of an
/// account's name. The game writes the id for logs there, since nobody who reads it can log in with it.
bool LoadLocalProfile(const std::string& id)
{
    // Both ids are accepted, although the section is packed with the id for logs. Any other text,
    // such as another device's id, turns the flag off but isn't damage, hence the constant result.
    GameManager::IsLocalProfile = id == Device::IdForLogs() || id == Device::UniqueId();
    return true;
}

bool LoadUserName(const std::string& name)
{
    if (name.empty()) return true; // guests have an empty name in saves of some earlier versions
    // most letters of a name; which ones isn't checked, since names from the network can also have spaces and signs
    constexpr int longest = 40;
    // A name of exactly 40 letters passes, one of 41 doesn't. After a refusal the present name
    // stays and the section counts as unsound.
    const bool isName = Text::Length(name) <= longest && !UserNames::IsBotUserName(name);
    if (isName) AsyncGameManager::localUserName = name;
    return isName;
}

bool LoadGifts(const std::string& text)
{
    // The object may be dropped after reading, since its Pack method puts the values straight into
    // the game manager.
    Gifts gifts;
    return PackedText::Read(text, "@", gifts);
}

}

// Building the table touches no manager: keys and marks are plain values, and managers are looked
// up when an entry's functions run. The keys are part of the save's format, so renaming one would
// cut existing saves off from their data.
std::vector<Section> SaveSections()
{
    using enum eSave;
    return {
        Ledger(),
        {.key = "myPlayerData",
         .packedFor = MY_PLAYER | MY_CHARACTERS,
         .marks = MY_PLAYER | MY_CHARACTERS | XP_LEVEL | WALLET,
         .pack = [] { return Player().Pack(); },
         .load = FromText([](const std::string& text) { return Player().Load(text); }),
         .version = PlayerData::VersionIn},
        {.key = "MyCharacters",
         .packedFor = MY_PLAYER | MY_CHARACTERS,
         .marks = MY_CHARACTERS | MY_PLAYER | XP_LEVEL | WALLET,
         .pack = [] { return Player().PackCharacters(); },
         .loadSlowly = LoadCharacters,
         .tell = AddWrestlers},
        {.key = "Xp_Level",
         .packedFor = XP_LEVEL,
         .pack = [] { return Player().m_XpLevels.Pack(); },
         .load = FromText([](const std::string& text) { return Player().m_XpLevels.LoadData(text); }),
         .tell = AddLevel},
        {.key = "Wallet",
         .packedFor = WALLET,
         .pack = [] { return Player().m_wallet.Pack(); },
         .load = FromText([](const std::string& text) { return Player().m_wallet.LoadData(text); }),
         .tell = AddMoneyTo},
        {.key = "StoryModeData",
         .packedFor = STORY_MODE | PROGRESSION,
         .pack = [] { return Stories().PackStory(); },
         .load = FromText([](const std::string& text) { return Stories().LoadStory(text); })},
        {.key = "StoryModeDataExt",
         .packedFor = STORY_MODE | PROGRESSION,
         .pack = [] { return Stories().PackStoryExtended_Story(); },
         .load = FromText([](const std::string& text) { return Stories().LoadStoryExtended_Story(text); })},
        {.key = "progessionData",
         .packedFor = PROGRESSION,
         .hasMembers = true,
         .pack = PackProgression,
         .load = LoadProgression},
        Of<EventManager>("existingEventsData", EXISTING_EVENT_DATA),
        {.key = "expireExistingEventsData",
         .packedFor = EXISTING_EVENT_DATA,
         .pack = [] { return EventManager::Current().PackExpiry(); },
         .load = [](const Json& value) { return EventManager::Current().LoadExpiry(value); }},
        Of<LeagueSource>("packagedLeagues", EXISTING_EVENT_DATA),
        Of<QuestSystemManager>("eventQuests", EXISTING_EVENT_DATA),
        Of<CollectionManager>("collnSysData", COLLECTION_SYS_DATA),
        Of<AchivementManager>("AchSaveData", ACHIEVEMENT),
        Of<RoadToGloryLeagues>("rtgProgressData", RTG_PROGRESS_DATA),
        Tasks("dailyQuestData", eQuestType::DAILY_QUEST, DAILY_QUEST_DATA),
        Tasks("beginnerQuestData", eQuestType::BEGINNER_QUEST, BEGINNER_QUEST_DATA),
        Of<SavedCloudPref>("QVPlugin", PENDING_REWARDS),
        Messages(),
        Of<PendingRewards>(PendingRewards::saveKey, PENDING_REWARDS),
        {.key = "AllianceData",
         .packedFor = ALLIANCE | GIFT,
         .betweenFields = "|ALD|",
         .pack = [] { return AllianceManager::Instance() ? Json(AllianceManager::Instance()->Pack()) : Json(); },
         .load = FromText([](const std::string& text) {
             // Without an alliance manager, the text is ignored and the section still counts as
             // sound. Packing then gives null.
             if (AllianceManager::Instance()) AllianceManager::Instance()->Load(text);
             return true;
         })},
        {.key = KeptRequests::saveKey, .packedFor = ALLIANCE, .pack = KeptRequests::Pack, .load = KeptRequests::Load},
        {.key = "TeamSystem",
         .fieldEnd = "^",
         .pack = [] { return Player().m_teamSystem->Pack(); },
         .load = FromText([](const std::string& text) { return Player().m_teamSystem->LoadData(text); })},
        {.key = "ModesUnlocked", .pack = [] { return Manager().ModesUnlocked; }, .load = FromText(LoadModes)},
        {.key = "PlayerModeEnergy",
         .pack = [] { return Player().m_PlayerModeEnergy.Pack(); },
         .load = FromText([](const std::string& text) { return Player().m_PlayerModeEnergy.LoadData(text); })},
        Calendar("Month", &GameManager::m_DailyRewardSaveData_Month),
        Calendar("Week", &GameManager::m_DailyRewardSaveData_Week),
        Calendar("Holiday", &GameManager::m_DailyRewardSaveData_Holiday),
        Calendar("Beginner", &GameManager::m_DailyRewardSaveData_Beginner),
        {.key = "ZUV_LocalProfile",
         .pack = [] { return GameManager::IsLocalProfile ? Json(Device::IdForLogs()) : Json(); },
         .load = FromText(LoadLocalProfile)},
        {.key = "ZUV_LocalProfileScores",
         .packedFor = MY_PLAYER | MY_CHARACTERS | XP_LEVEL,
         // the scores in a profile are calculated from other data, so they aren't loaded
         .pack = [] { return ToJson(ProfileScores::Of(Player())); }},
        {.key = "ZUV_UserName",
         .isGoneWithNull = true,
         .pack = [] { return AsyncGameManager::IsGuest() ? Json() : Json(AsyncGameManager::GetUserName()); },
         .load = FromText(LoadUserName)},
        {.key = SyncInfo::saveKey,
         .fieldEnd = "#",
         .pack = [] { return Account().Pack(); },
         .load = FromText(LoadAccount)},
        {.key = "talentProgressData",
         .packedFor = TALENT_PROGRESS_DATA,
         .pack = [] { return TalentTreeManager::Current().m_PlayerTalentData.Pack(); },
         .load = FromText(
             [](const std::string& text) { return TalentTreeManager::Current().m_PlayerTalentData.Unpack(text); })},
        {.key = "GiftData",
         .packedFor = GIFT,
         .betweenFields = "@",
         .pack = [] { return PackedText::Write("@", Gifts()); },
         .load = FromText(LoadGifts)},
    };
}
