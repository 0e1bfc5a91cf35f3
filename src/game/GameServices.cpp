// Small services of the game manager to the rest of the game.
#include "backend/QV_Player.h"
#include "backend/QV_ProfileScores.h"
#include "backend/UserNames.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "core/helpers/Utility.h"
#include "engine/data/Text.h"
#include "fight/episodes/FightBase.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "items/ItemKind.h"
#include "items/kinds/GachaType.h"
#include "items/kinds/eCurrency.h"
#include "localmp/LocalMpMatchContext.h"
#include "player/PlayerData.h"
#include "player/inbox/PlayerInbox.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/abilities/eAbilityCategoryType.h"
#include "services/liveops/QVInternetConnection.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/pricing/PricingPlugin.h"
#include "services/remotedata/PluginsManager.h"
#include "ui/framework/UIManager.h"

// --- How far the player has come, for comparing two saves

static float WeightOfCurrency(int subtype)
{
    auto currency = static_cast<eCurrency>(subtype);
    if (currency == eCurrency::Cash) return 0.0005f;
    bool isHeld = currency > eCurrency::None && currency < eCurrency::Max && currency != eCurrency::InApp &&
                  currency != eCurrency::Reward;
    return isHeld ? 0.005f : 0.0f;
}

/// How much a loot case counts in the player's overall progress: better cases count double.
static float WeightOfCase(int subtype)
{
    return (subtype >= 8 && subtype <= 12) || (subtype >= 24 && subtype <= 28) ? 2.0f : 1.0f;
}

static float WeightOf(eItemCategory category, int subtype)
{
    using enum eItemCategory;
    switch (category) {
    case CHARACTERS:
        return 0.4f * static_cast<float>(subtype + 1);
    case CURRENCY:
        return WeightOfCurrency(subtype);
    case GACHA:
    case GACHA_SHARDS:
        return ItemKind::Of(category).progress * WeightOfCase(subtype);
    default:
        return ItemKind::Of(category).progress;
    }
}

/// Whether this device's save is old, because the player's level at the game's server is several levels higher. It is
/// then replaced by the server's copy. False if the server knows this save, since the profile there can be ahead of it.
static bool IsFarBehind()
{
    constexpr int most = 2;
    return QV_AsyncMultiplayer::IsInitialized() &&
           QV_AsyncMultiplayer::Instance()->player->profileScores->level >
               PlayerData::Current().m_XpLevels.m_CurrentXpLevel + most &&
           !GameManager::Manager<PlayerSaveData>()->IsKnownToServer();
}

void GameManager::UpdateProgression(eItemCategory category, int subtype, float amount)
{
    if (IsFarBehind()) {
        m_fOverAllGameProgressionCount = 0.0;
        return Manager<PlayerSaveData>()->SetDirty(PlayerSaveData::eSave::ALL, true, false);
    }
    if (amount > 0.0f) m_fOverAllGameProgressionCount += static_cast<double>(WeightOf(category, subtype) * amount);
}

// --- Goods

/// At rest: nothing calls this yet, since screens ask the inventory.
int GameManager::GetItemCountFromInventory(const ItemInfo& item) const
{
    const ItemInventory& items = PlayerData::Current().m_inventory->m_ItemsInventory;
    switch (item.Item) {
    case eItemCategory::CHARACTERS:
        return PlayerData::Current().ReturnCharacterCount(static_cast<eCharacterNames>(item.Subtype1),
                                                          static_cast<eRarity>(item.Subtype2));
    case eItemCategory::CURRENCY: {
        constexpr int64_t most = std::numeric_limits<int>::max();
        return static_cast<int>(
            std::min(PlayerData::Current().m_wallet.Balance(static_cast<eCurrency>(item.Subtype1)), most));
    }
    case eItemCategory::GACHA:
        return items.m_LootCases.GetTotalOwnedGachaCount();
    case eItemCategory::GACHA_SHARDS:
        return items.m_LootCases.GetGachaShards(static_cast<GachaType>(item.Subtype1));
    default:
        return items.Count(item.Id());
    }
}

// --- Prices

/// At rest: nothing calls this yet.
std::shared_ptr<PricingItem> GameManager::GetPricingToolItem(const std::string& id, std::function<void()> callback)
{
    if (PricingPlugin::IsInitialized())
        return PricingPlugin::GetItem(DeviceInfoManager::GetBundleIdentifier() + "." + id);
    m_waitingForPrices.push_back(OnSetStoreReff.Connect(std::move(callback)));
    return nullptr;
}

// --- Rules

bool GameManager::CanPlayReplay() const
{
    if (!m_enableReplay || !RemoteSwitches::Get().IsNewResultsEnabled || !m_currentFight ||
        !TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1))
        return false;
    constexpr eMatchType kinds[] = {eMatchType::STANDARD, eMatchType::NoDQ, eMatchType::CAGE, eMatchType::ELIMINATION,
                                    eMatchType::SUBMISSION};
    return std::ranges::count(kinds, m_currentFight->m_matchType) > 0;
}

bool GameManager::OverrideAbilityParam(eAbilityCategoryType category)
{
    using enum eAbilityCategoryType;
    return category == DAMAGE_DOUBLE || category == DAMAGE_DOUBLE_LIGHT || category == DAMAGE_DOUBLE_HEAVY;
}

// --- Names for opponents who aren't players

namespace {

class BotNames
{
public:
    BotNames(const char* countVariable, int usualCount, std::string format)
        : m_format(std::move(format)), m_count(PluginsManager::GetVariableValue<int>(countVariable))
    {
        if (PluginsManager::GetVariableValue(countVariable).empty()) m_count = usualCount;
    }
    std::string Next()
    {
        if (m_left.empty()) Shuffle();
        if (m_left.empty()) return Text::Format(m_format, 0);
        std::string name = std::move(m_left.back());
        m_left.pop_back();
        return name;
    }

private:
    void Shuffle()
    {
        for (int i = 0; i < m_count; ++i) m_left.push_back(Text::Format(m_format, i));
        Utility::ShuffleList(m_left);
    }

    std::string m_format;
    int m_count = 0;
    std::vector<std::string> m_left;
};

}

std::string GameManager::DummyOpponent()
{
    static BotNames& names = *new BotNames("MAX_BOT_NAME", 20, UserNames::botName);
    return names.Next();
}

/// At rest: nothing calls this yet.
std::string GameManager::DummyOpponentZPL()
{
    static BotNames& names = *new BotNames("MAX_BOT_NAME_ZPL", 16, "Bot_ZPL_{0}");
    return names.Next();
}

// --- Login and connection

bool GameManager::IsNetworkConnected() { return QVInternetConnection::IsInternetConnected(); }

bool GameManager::IsOnline()
{
    return !QV_ServerLayer::IsEnabled() || (QV_AsyncMultiplayer::IsInitialized() && IsNetworkConnected());
}
bool GameManager::MayBeginAnew()
{
    return m_state == eGameState::MENU && !LocalMpMatchContext::lobby && !LocalMpMatchContext::RematchReturnInProgress;
}
bool GameManager::IsInitializationComplete() { return UIManager::GetInitializationComplete(); }

/// At rest: nothing calls this yet, since the game's messages use PlayerInbox::Tell.
void GameManager::PushInboxTextMessage(std::string title, std::string text)
{
    PlayerInbox::Current().PushLocalRewardData(
        {.rewardName = std::move(title), .description = std::move(text), .rewardData = "NO,NO,,,"});
}

// --- Days of play

void GameManager::StoreLastDayOfPlay()
{
    double before = Text::ToDouble(PlayerData::Current().m_LaunchDate).value_or(0.0);
    bool wasEarlier = DateTime::FromUnixSeconds(before).Date() < DateTimeNow().Date();
    m_lastDayOfPlay = wasEarlier ? static_cast<int64_t>(before) : 0;
}

DateTime GameManager::GetInstallDateTime()
{
    std::optional<double> seconds = Text::ToDouble(PlayerData::Current().m_intallDate);
    return (seconds ? DateTime::FromUnixSeconds(*seconds) : DateTimeNow()).Date();
}

int GameManager::GetInstallDays()
{
    return static_cast<int>((DateTimeNow().Date() - GetInstallDateTime()).TotalDays());
}
