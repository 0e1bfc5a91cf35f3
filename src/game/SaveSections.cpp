#include "game/SaveSections.h"

#include "backend/UserNames.h"
#include "core/data/PackedText.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "game/GameManager.h"
#include "online/AsyncGameManager.h"
#include "player/PlayerData.h"
#include "player/ProfileScores.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/save/SyncInfo.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/talents/TalentTreeManager.h"
#include "roster/teams/TeamSystem.h"
#include "services/platform/Device.h"
#include "shop/StoreDataManager.h"

namespace {

using Section = PlayerSaveData::Section;

GameManager& Game() { return *GameManager::m_instance; }
PlayerData& Player() { return PlayerData::Current(); }

/// Hundreds of them take several frames.
Routine LoadCharacters(Json value, bool& isSound)
{
    constexpr double secondsAFrame = 0.006;
    double begun = Time::RealSinceStart();
    for (const std::string& entry : Text::SplitWithoutEmpty(value.Text(), "~")) {
        isSound &= Player().LoadCharacter(entry);
        if (Time::RealSinceStart() - begun < secondsAFrame) continue;
        co_await NextFrame();
        begun = Time::RealSinceStart();
    }
}

struct Gifts
{
    void Pack(PackedText& f)
    {
        f(Game().SavedTimeForLastGiftSent);
        f(Game().GiftsSentToday);
    }
};

Json PackProgression()
{
    Json progression = Json::Object();
    const PlayerProgressionData& data = PlayerProgressionData::Current();
    progression.Set("tutorial", GameManager::Manager<TutorialProgressionData>()->Pack());
    progression.Set("storeData", data.m_StoreData.Pack());
    progression.Set("storeDataRefreshChar", data.m_StoreData.PackRefreshChar());
    progression.Set("subscriptionData", data.m_SubscriptionData.Pack());
    progression.Set("offerData", data.m_OfferData.Pack());
    return progression;
}
bool LoadProgression(const Json& value)
{
    PlayerProgressionData& data = PlayerProgressionData::Current();
    GameManager::Manager<TutorialProgressionData>()->Load(value["tutorial"]);
    data.m_StoreData.Load(value["storeData"].Text());
    data.m_StoreData.ValidateData([](const std::string& key) { return StoreDataManager::Current().IsUnlimited(key); });
    data.m_StoreData.LoadRefreshChar(value["storeDataRefreshChar"].Text());
    data.m_SubscriptionData.Load(value["subscriptionData"].Text());
    data.m_SubscriptionData.RemoveExpieredSubscriptions(GameManager::TimeInSeconds());
    data.m_OfferData.Load(value["offerData"].Text());
    return value.IsObject();
}

SyncInfo Account()
{
    SyncInfo account;
    account.timeStampSec = static_cast<double>(GameManager::TimeInSeconds());
    account.progression = Game().m_fOverAllGameProgressionCount;
    return account;
}
bool LoadAccount(const Json& value)
{
    SyncInfo account;
    bool isSound = account.Load(value.Text());
    if (account.progression > 0.0) Game().m_fOverAllGameProgressionCount = account.progression;
    return isSound;
}

/// A calendar of daily rewards, whose owner reads it later.
Section Calendar(const char* name, std::string GameManager::*text)
{
    return {.key = std::string("DailyRewardSaveData_RewardData_") + name,
            .packedFor = eSave::DAILY_REWARD,
            .pack = [text] { return (Game().*text).empty() ? Json() : Json(Game().*text); },
            .load =
                [text](const Json& value) {
                    Game().*text = value.Text();
                    return value.IsText();
                }};
}

}

// At rest: story, achievements, alliances, events, rewards that wait, collections and quests.
std::vector<Section> SaveSections()
{
    using enum eSave;
    return {
        {.key = "myPlayerData",
         .packedFor = MY_PLAYER | MY_CHARACTERS,
         .marks = MY_PLAYER | MY_CHARACTERS | XP_LEVEL | WALLET,
         .pack = [] { return Player().Pack(); },
         .load = [](const Json& value) { return Player().Load(value.Text()); }},
        {.key = "MyCharacters",
         .packedFor = MY_PLAYER | MY_CHARACTERS,
         .marks = MY_CHARACTERS | MY_PLAYER | XP_LEVEL | WALLET,
         .pack = [] { return Player().PackCharacters(); },
         .loadSlowly = LoadCharacters},
        {.key = "Xp_Level",
         .packedFor = XP_LEVEL,
         .pack = [] { return Player().m_XpLevels.Pack(); },
         .load = [](const Json& value) { return Player().m_XpLevels.LoadData(value.Text()); }},
        {.key = "Wallet",
         .packedFor = WALLET,
         .pack = [] { return Player().m_wallet.Pack(); },
         .load =
             [](const Json& value) {
                 Player().m_wallet.LoadData(value.Text());
                 return value.IsText();
             }},
        {.key = "progessionData", .packedFor = PROGRESSION, .pack = PackProgression, .load = LoadProgression},
        {.key = "TeamSystem",
         .pack = [] { return Player().m_teamSystem->Pack(); },
         .load =
             [](const Json& value) {
                 constexpr bool hasRivals = true;
                 Player().m_teamSystem->LoadData(value.Text(), hasRivals);
                 return value.IsText();
             }},
        {.key = "ModesUnlocked",
         .pack = [] { return Game().ModesUnlocked; },
         .load =
             [](const Json& value) {
                 Game().ModesUnlocked = value.Text();
                 return value.IsText();
             }},
        {.key = "PlayerModeEnergy",
         .pack = [] { return Player().m_PlayerModeEnergy.Pack(); },
         .load =
             [](const Json& value) {
                 Player().m_PlayerModeEnergy.LoadData(value.Text());
                 return value.IsText();
             }},
        Calendar("Month", &GameManager::m_DailyRewardSaveData_Month),
        Calendar("Week", &GameManager::m_DailyRewardSaveData_Week),
        Calendar("Holiday", &GameManager::m_DailyRewardSaveData_Holiday),
        Calendar("Beginner", &GameManager::m_DailyRewardSaveData_Beginner),
        // Whoever reads the file can't log in as this player.
        {.key = "ZUV_LocalProfile",
         .pack = [] { return GameManager::IsLocalProfile ? Json(Device::IdForLogs()) : Json(); },
         .load =
             [](const Json& value) {
                 GameManager::IsLocalProfile =
                     value.Text() == Device::IdForLogs() || value.Text() == Device::UniqueId();
                 return true;
             }},
        {.key = "ZUV_LocalProfileScores",
         .packedFor = MY_PLAYER | MY_CHARACTERS | XP_LEVEL,
         .pack = [] { return ToJson(ProfileScores::Of(Player())); }}, // they follow from the rest
        {.key = "ZUV_UserName",
         .pack = [] { return AsyncGameManager::IsGuest() ? Json() : Json(AsyncGameManager::localUserName); },
         .load =
             [](const Json& value) {
                 if (UserNames::IsValid(value.Text())) AsyncGameManager::localUserName = value.Text();
                 return value.IsText();
             }},
        {.key = "syncInfo", .pack = [] { return Account().Pack(); }, .load = LoadAccount},
        {.key = "talentProgressData",
         .packedFor = TALENT_PROGRESS_DATA,
         .pack = [] { return TalentTreeManager::Current().m_PlayerTalentData.Pack(); },
         .load =
             [](const Json& value) {
                 TalentTreeManager::Current().m_PlayerTalentData.Unpack(value.Text());
                 return value.IsText();
             }},
        {.key = "GiftData",
         .packedFor = GIFT,
         .pack = [] { return PackedText::Write("@", Gifts()); },
         .load =
             [](const Json& value) {
                 Gifts gifts;
                 return PackedText::Read(value.Text(), "@", gifts);
             }},
    };
}
