/*
 * Runs the analytics vendor's service in both directions. Outwards, it starts the service once
 * consent, the switches and the player are ready, then reports money and levels. Inwards, it
 * receives an experiment's balancing values and the ids of hidden offers. Offers are revealed at
 * once, but balancing values wait in waitingPayload until the game is in the menu and no local
 * match uses the current ones. Start connects all of this once and then starts ZOZEvent, whose
 * events depend on IsZOZEnabled.
 */
#include "game/vendors/ZPLDevToDevManager.h"

#include "core/balancing/GameVariables.h"
#include "core/helpers/Utility.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "game/OnlineTexts.h"
#include "game/RemoteSwitches.h"
#include "game/vendors/LessonSteps.h"
#include "game/vendors/ZOZEvent.h"
#include "items/ItemEvents.h"
#include "items/kinds/eCurrency.h"
#include "localmp/match/LocalMpMatchTuning.h"
#include "player/PlayerData.h"
#include "roster/teams/TeamSystem.h"
#include "services/analytics/Consent.h"
#include "services/logging/GameLog.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/utilities/ServiceSettings.h"
#include "services/vendors/VendorSdk.h"
#include "shop/StoreDataManager.h"

#include <optional>

namespace {

// The names under which the vendor delivers the experiment and the offers.
constexpr const char* payloadKey = "Payload";
constexpr const char* cohortKey = "OfferCohort";

// No value means that nothing waits. An empty text is different: it waits too, and restores the
// game's own values when it is applied.
std::optional<std::string> waitingPayload;
// Set when the service is started and cleared when the consent is missing, so that a renewed
// consent starts it again.
bool wasStarted = false;

VendorSdk& Vendor() { return VendorSdk::Of(eVendor::ANALYTICS); }

// Reads the balances at the moment of the call and names each by its currency's enum text.
Json::Members Balances(std::initializer_list<eCurrency> currencies)
{
    Json::Members balances;
    for (const eCurrency currency : currencies)
        balances.emplace_back(EnumText(currency), PlayerData::Current().m_wallet.Balance(currency));
    return balances;
}

/// The balancing values, which experiments address by their paths.
struct Balancing : Described
{
    GameVariables numbers;
    void Describe(Fields& f) override { numbers.Describe(f); }
};

// Changes a copy and writes it back only at the end. If the text can't be read, the function
// leaves early and the freshly loaded values of ApplyPayload stay in force.
void ApplyExperiment(const std::string& payload)
{
    const Result<Json> values = Json::ParseObject(payload);
    if (!values) return GameLog::Error("The experiment can't be read: " + values.Error());
    Balancing balancing;
    balancing.numbers = GameVariables::Instance();
    Utility::SetExperimentProperties(balancing, *values, false);
    GameVariables::Instance() = balancing.numbers;
}

/// Applies an experiment's values. The original values are loaded first, which undoes earlier experiments.
void ApplyPayload(const std::string& payload)
{
    GameVariables& numbers = GameVariables::Instance();
    numbers.Load();
    if (!payload.empty()) ApplyExperiment(payload);
    // Only needed if the values now in force name a table of texts.
    if (!numbers.m_VUD_Variable.VudLocalizationCSV.empty()) OnlineTexts::Load();
    // Comes last, so that it runs with the new values.
    PlayerData::Current().m_teamSystem->UpdateVudNewUnlockLevel();
}

/// Applies new values in the menu, unless a match between two devices is using the current ones.
void ApplyWaiting()
{
    // Called at each change of state, at the end of a local match and when a payload arrives.
    // Whichever call first finds all three conditions met applies the values.
    if (GameManager::m_state != eGameState::MENU || !waitingPayload || LocalMpMatchTuning::IsInUse()) return;
    // The exchange empties the waiting value before it is applied, so each payload is applied only
    // once, even if applying it leads back here.
    ApplyPayload(*std::exchange(waitingPayload, std::nullopt));
}

void UseReceivedValues()
{
    // Values that arrive too early are left alone; StartVendor fetches them once the service
    // starts.
    if (!GameManager::IsInitializationComplete()) return;
    ZPLDevToDevManager::SetExperimentPayload(Vendor().Value(payloadKey));
    ZPLDevToDevManager::ShowCohortOffers(Vendor().Value(cohortKey));
}

// Needs both the vendor in this build and the remote switch. IsZOZEnabled asks this each time, so
// turning the switch off also stops the events of a running service.
bool IsWanted() { return Vendor().IsAvailable() && RemoteSwitches::Get().IsDevToDevEnabled; }

/// Starts the vendor's service, once the player is known and has given consent.
void StartVendor()
{
    if (!Consent::IsGiven()) wasStarted = false; // the player has withdrawn the consent, which stopped the service
    if (wasStarted || !IsWanted() || !GameManager::IsInitializationComplete()) return;
    wasStarted = true;
    Vendor().Call(eVendorCall::START, {},
                  {{"appKey", ServiceSettings::Get().analyticsVendorKey},
                   {"appVersion", DeviceInfoManager::GetBuildVersion()},
                   {"level", PlayerData::Level()}});
    using enum eCurrency;
    Vendor().Call(eVendorCall::BALANCE, {},
                  Balances({Cash, Gold, Hustle, MatchChips, Respect, Special, Special2, Special3, Special4, Special5,
                            Special6, Currency1}));
    LessonSteps::ReportProgress();
    // Catches up on values that the vendor already holds, for which no further signal may come.
    if (!Vendor().Value(payloadKey).empty()) UseReceivedValues();
}

/// Where money has come from. For a product of the store, this only says whether real money was paid.
std::string SourceOf(const std::string& why)
{
    // The reason may be the id of a product. If the store doesn't know it, the reason itself is
    // the source.
    const StoreDataItem* product = StoreDataManager::Current().GetStoreDataItem(why);
    if (!product) return why;
    return product->GetItemCost().Type == eCurrency::InApp ? "STORE" : "STORE_NON_IAP";
}

// The sign chooses the kind of report, and payments are sent as positive amounts: -50 becomes a
// price of 50. Income gets the simplified source, while a payment keeps the full reason, so that
// the purchased thing stays recognizable.
void ReportMoney(eCurrency currency, int64_t by, const std::string& why)
{
    if (!ZPLDevToDevManager::IsZOZEnabled()) return;
    if (by > 0)
        Vendor().Call(eVendorCall::ACCRUAL, EnumText(currency), {{"amount", by}, {"source", SourceOf(why)}});
    else
        Vendor().Call(eVendorCall::PAYMENT, EnumText(currency), {{"price", -by}, {"purchase", why}});
}

// Sends the new level with fewer currencies than at the start of the service.
void ReportLevel(int, int level)
{
    using enum eCurrency;
    if (ZPLDevToDevManager::IsZOZEnabled())
        Vendor().Call(eVendorCall::LEVEL, std::to_string(level),
                      Balances({Cash, Gold, Hustle, MatchChips, Respect, Currency1}));
}

}

/// Whether events are sent: only after the service has started. Earlier events are lost.
bool ZPLDevToDevManager::IsZOZEnabled() { return wasStarted && IsWanted(); }

void ZPLDevToDevManager::Start()
{
    // Never deleted, so the connections last until the program ends; once it is filled, further
    // calls do nothing.
    static auto& follows = *new std::vector<Connection>;
    if (!follows.empty()) return;
    follows.push_back(GameManager::OnGameInitializationCompleted.Connect(StartVendor));
    follows.push_back(Consent::OnChanged.Connect([](Consent::Answer) { StartVendor(); }));
    follows.push_back(GameManager::OnStateChanged.Connect([](eGameState, eGameState) { ApplyWaiting(); }));
    follows.push_back(LocalMpMatchTuning::OnEnd.Connect(ApplyWaiting));
    follows.push_back(VendorSdk::OnValuesChanged.Connect(UseReceivedValues));
    follows.push_back(ItemEvents::OnMoneyMoved.Connect(ReportMoney));
    follows.push_back(XpLevels::OnLevelsGained.Connect(ReportLevel));
    ZOZEvent::Start();
}

// A newer payload replaces one that still waits. In the menu it is applied at once, otherwise at a
// later call of ApplyWaiting.
void ZPLDevToDevManager::SetExperimentPayload(const std::string& payload)
{
    waitingPayload = payload;
    ApplyWaiting();
}

// Empty pieces are dropped, so "offer_a,,offer_b" reveals two products and an empty text none.
// Products revealed earlier aren't hidden again here.
void ZPLDevToDevManager::ShowCohortOffers(const std::string& productIds)
{
    for (const std::string& id : Text::SplitWithoutEmpty(productIds, ","))
        GameManager::Manager<StoreDataManager>()->Reveal(id);
}
