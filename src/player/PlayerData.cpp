#include "player/PlayerData.h"

#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "player/COwnedCharacter.h"
#include "player/CharacterOwner.h"
#include "player/inventory/PlayerInventory.h"
#include "player/passes/BeltBonusList.h"
#include "player/passes/VipPassManager.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/managers/TeamManager.h"
#include "roster/talents/TalentTreeManager.h"
#include "roster/teams/TeamSystem.h"
#include "services/analytics/Reports.h"
#include "services/platform/Device.h"

#include <algorithm>

static constexpr const char* stSep = "69;"; // separates names in saved texts

PlayerData::PlayerData()
    : m_teamSystem(std::make_unique<TeamSystem>(*this)), m_inventory(std::make_unique<PlayerInventory>()),
      m_vipPassManager(std::make_unique<VipPassManager>()), m_activeBeltBonusList(std::make_unique<BeltBonusList>())
{
    CharacterOwner::Install();
    m_talents = TalentTreeManager::OnChanged.Connect([this] { OnTalentsChanged(); });
    m_levels = CharacterDetails::OnLevelUpFromTo.Connect([this](auto&&...) { SetTopCharacter(); });
    m_ranks = CharacterDetails::OnRankUp.Connect([this](auto&&...) { SetTopCharacter(); });
    m_seasonPass = PlayerInventory::OnSeasonPassChangedEvent.Connect([this](bool, bool) { OnSeasonPassChanged(); });
}
PlayerData::~PlayerData() = default;

bool PlayerData::Exists() { return GameManager::Manager<PlayerData>() != nullptr; }

PlayerData& PlayerData::Current()
{
    static PlayerData& nobody = *new PlayerData;
    auto* player = GameManager::Manager<PlayerData>();
    return player ? *player : nobody;
}

int PlayerData::Level() { return Current().m_XpLevels.m_CurrentXpLevel; }

bool PlayerData::HasSeasonPass()
{
    return Current().m_inventory->GetSeasonPassOwned(eSubscriptionKravixPassType::SUBSCRIPTION_PASS_1);
}

void PlayerData::Initialiaze()
{
    for (const auto& [key, owned] : m_ownedCharacters) owned->m_character->InitCharacterDetails(true);
    for (const auto& [key, owned] : m_ownedTeamManagers.m_ownedTeamManagers)
        owned->m_TeamManager->CalculateMgrStatsForCurrentRankLevel();
    m_XpLevels.Initialize();
    m_PlayerModeEnergy.Init();
    CalculateTopCharactersAverage();
    m_hadSeasonPass = HasSeasonPass();
}

void PlayerData::ForgetCharacters()
{
    m_ownedCharacters.clear();
    m_unread.clear();
}

void PlayerData::Clear()
{
    ForgetCharacters();
    m_ownedTeamManagers = {};
    m_inventory->Clear();
}

void PlayerData::OnTalentsChanged()
{
    for (const auto& [key, owned] : m_ownedCharacters) owned->m_character->CalculateCharStatsForCurrentRankLevel(true);
}

// --- Saves

bool PlayerData::m_isFBLoginRewarded() { return RewardLedger::Current().IsPaid(loginReward); }

std::string PlayerData::m_localRewardPushKey()
{
    std::vector<std::string> had;
    for (const auto& [gift, what] : RewardLedger::Current().PaidUnder(gifts)) had.push_back(gift);
    return Text::Join(had, ",");
}

static void PackNames(PackedText& f, std::vector<std::string>& names)
{
    f.Part([&] { return Text::Join(names, stSep); },
           [&](const std::string& text) {
               if (!text.empty()) names = Text::Split(text, stSep);
           });
}

void PlayerData::Pack(PackedText& f)
{
    f.Part([&] { return m_inventory->Pack(); }, [&](const std::string& text) { return m_inventory->LoadData(text); });
    for (bool& isWon : m_bTitleBeltWon) f(isWon, false);
    f.Part([&] { return m_activeBeltBonusList->Pack(); },
           [&](const std::string& text) { return m_activeBeltBonusList->Load(text); });
    f(IsEulaAccepted, false);
    f(m_buildVersion);
    f(m_intallDate);
    f(m_sessionCount, 0);
    f(m_lastSpentIAPDate);
    f(m_totalAmountSpent, 0.0);
    PackNames(f, m_newOwnedCharacters);
    f(m_lastIapItem);
    f(m_lastAmountSpent, 0.0);
    f(m_lastPvELeagueId);
    f(m_LaunchDate);
    f(m_reservedStatus, 0);
    f(m_previousBuildVersion);
    f.Part([] { return m_isFBLoginRewarded() ? "True" : "False"; },
           [](const std::string& text) {
               if (text == "True") RewardLedger::Current().MarkAsPaid(loginReward);
           });
    f(m_showTeam);
    f(m_hasUpdatedSources, false);
    f.Part(m_localRewardPushKey, [](const std::string& text) {
        for (const std::string& gift : Text::SplitWithoutEmpty(text, ","))
            RewardLedger::Current().MarkAsPaid(gifts + gift);
    });
    f(m_lastAllianceLeagueId);
    f.Part([&] { return m_ShardCompletionMgr.Pack(); },
           [&](const std::string& text) {
               return m_ShardCompletionMgr.LoadData(text, m_inventory->m_ItemsInventory.m_LootCases);
           });
    f.Part([&] { return m_SpecialCurrencyMgr.Pack(); },
           [&](const std::string& text) { return m_SpecialCurrencyMgr.LoadData(text); });
    f(m_lastAllianceActivityViewed);
    f(m_countryCode);
    f.Part([&] { return m_ownedTeamManagers.Pack(); },
           [&](const std::string& text) { return m_ownedTeamManagers.LoadData(text); });
    PackNames(f, m_ownedTeamManagers.m_newOwnedTeamManagers);
    f(m_activeSelectedTitle, static_cast<eTitle>(0));
    f(AdCoolDownTimeStamp, 0);
    f.Part([&] { return m_vipPassManager->Pack(); },
           [&](const std::string& text) { return m_vipPassManager->LoadData(text); });
    f(m_customProfileIcon);
    f(m_lastLaunchDate);
    f(m_currentDailyQuestGachaIndex, 0);
    f(m_dailyQuestReadState, 0);
    f(m_currentBeginnerQuestGachaIndex, 0);
    f(m_beginnerQuestReadState, 0);
    f(m_AssignedTeamManagerCollectionSet);
}

std::string PlayerData::VersionIn(std::string_view packed)
{
    constexpr size_t place = 3 + std::tuple_size_v<decltype(m_bTitleBeltWon)>; // of m_buildVersion
    return Text::Split(PackedText::Rest(packed, "^", place), "^").front();
}

std::string PlayerData::Pack() const { return PackedText::Write("^", *this); }

bool PlayerData::Load(const std::string& data)
{
    bool isSound = data.empty() || PackedText::Read(data, "^", *this);
    UpdateBuildVersion();
    return isSound;
}

void PlayerData::UpdateBuildVersion()
{
    std::string version = Device::BuildVersion();
    std::string before = std::exchange(m_buildVersion, version);
    GameManager* game = GameManager::m_instance;
    if (before.empty() || before == version || !game) return;
    m_previousBuildVersion = before;
    game->m_updateFromCT1 = before == "0.1.19";
    game->m_updateFromCT2 = before == "0.2.13";
    game->m_updateVersionLaunch = true;
}

std::string PlayerData::PackCharacters() const
{
    std::vector<std::string> entries = m_unread;
    for (const auto& [key, owned] : m_ownedCharacters)
        entries.push_back(std::to_string(static_cast<int>(owned->m_CharacterName)) + ";" +
                          std::to_string(static_cast<int>(owned->m_RarityType)) + ";" + owned->Pack());
    return Text::Join(entries, "~");
}

bool PlayerData::LoadCharacter(const std::string& entry)
{
    std::vector<std::string> parts = Text::Split(entry, ";");
    parts.resize(3);
    std::optional<int> name = Text::ToInt(parts[0]), rarity = Text::ToInt(parts[1]);
    if (!name || !rarity) return false;
    OwnedCharacter owned = COwnedCharacter::Make(static_cast<eCharacterNames>(*name), static_cast<eRarity>(*rarity));
    if (!owned) {
        m_unread.push_back(entry);
        return true;
    }
    const bool isSound = owned->LoadData(parts[2]);
    // The player may have the character twice: an entry stays unread while the game's tables lack its character, and
    // the player may get the same one again later. The better one of the two is kept.
    OwnedCharacter& known = m_ownedCharacters[KeyOf(owned->m_CharacterName, owned->m_RarityType)];
    if (!known || known->HighestReached() < owned->HighestReached()) known = owned;
    return isSound;
}

// --- Rest, title, and the video of the home screen

void PlayerData::UpdateAllCoolDownsTimer()
{
    for (const auto& [key, owned] : m_ownedCharacters) {
        owned->UpdateCoolDownTimer();
        owned->UpdateAllianceCoolDownTimer();
        if (owned->m_character->m_iCountAppliedFreeAgent > 0) owned->UpdateFreeAgentTime();
    }
}

std::vector<PlayerData::OwnedCharacter> PlayerData::CurrentFighters() const
{
    std::vector<OwnedCharacter> fighters;
    Team* team = m_teamSystem->GetTeam(GameManager::Mode());
    for (int i = 0; team && i < team->Count(); ++i)
        if (const CharacterDetails* character = team->GetCharacterForSlot(i))
            if (OwnedCharacter owned = GetOwnedCharacter(character->m_eNames, character->m_characterRarity))
                fighters.push_back(std::move(owned));
    return fighters;
}

void PlayerData::SetPvpCooldowns()
{
    for (const OwnedCharacter& owned : CurrentFighters())
        owned->SetPVPCoolDownTimer(PlayerLevel(), GameManager::TimeInSeconds(), 1.0f);
}
void PlayerData::SetAllianceCooldowns()
{
    for (const OwnedCharacter& owned : CurrentFighters())
        owned->SetAllianceCoolDownTimer(PlayerLevel(), GameManager::TimeInSeconds(), 1.0f);
}

/// Shortens the rest of characters that are resting now if the player has got a season pass, and lengthens it if the
/// pass has ended.
void PlayerData::OnSeasonPassChanged()
{
    bool hasPass = HasSeasonPass();
    float factor = GameVariables::Instance().m_PvPConfig.SeasonPassCoolDownFactor;
    if (std::exchange(m_hadSeasonPass, hasPass) == hasPass || factor <= 0.0f) return;
    for (const auto& [key, owned] : m_ownedCharacters)
        owned->ChangeExistingPvPCoolDownValues(hasPass ? factor : 1.0f / factor);
    PlayerSaveData::MarkDirty(eSave::MY_CHARACTERS);
}

void PlayerData::SetActiveTitle(eTitle title)
{
    if (title == m_activeSelectedTitle) return;
    const eTitle before = std::exchange(m_activeSelectedTitle, title);
    Reports::Record("OnTitleEnabled", {{"title", title}, {"before", before}});
    PlayerSaveData::RefreshProfile();
}

static eProfileIcon IconCalled(const std::string& path)
{
    const ProfileIcon* icon = ItemTables::Current().m_ProfileIconCollection.Find(&ProfileIcon::m_IconPath, path);
    return icon ? icon->m_eProfileIcon : eProfileIcon::NONE;
}

void PlayerData::SetCustomProfileIcon(const std::string& icon)
{
    const std::string before = std::exchange(m_customProfileIcon, icon);
    Reports::Record("OnProfileIconChanged", {{"icon", IconCalled(icon)}, {"before", IconCalled(before)}});
    PlayerSaveData::RefreshProfile();
}

void PlayerData::SetAdCoolDownTimeStamp()
{
    if (AdCoolDownTimeInSec < 1) return;
    AdCoolDownTimeLeft = AdCoolDownTimeInSec;
    AdCoolDownTimeStamp = GameManager::TimeInSeconds() + AdCoolDownTimeInSec;
}

int64_t PlayerData::UpdateAdsTime()
{
    // The wait for the next video can't be longer than usual; if it is, the clock was ahead when the wait began.
    AdCoolDownTimeStamp = std::min(AdCoolDownTimeStamp, GameManager::TimeInSeconds() + AdCoolDownTimeInSec);
    AdCoolDownTimeLeft = AdCoolDownTimeStamp < 1 ? 0 : AdCoolDownTimeStamp - GameManager::TimeInSeconds();
    if (AdCoolDownTimeLeft <= 0) AdCoolDownTimeStamp = 0;
    return AdCoolDownTimeLeft;
}
