// What every row may ask for of the player: "@level", and "coin:balance" of a currency that was told.
#include "items/kinds/eCurrency.h"
#include "player/PlayerData.h"
#include "player/PlayerWallet.h"
#include "services/analytics/ReportCatalogue.h"

using namespace Reports;

static eCurrency CurrencyIn(const Value& told) { return static_cast<eCurrency>(told.Number()); }

void PlayerReports()
{
    AddValue("level", [] { return std::to_string(PlayerData::Level()); });
    AddWriterOf("balance", [](const Value& currency) {
        return std::to_string(PlayerData::Current().m_wallet.Balance(CurrencyIn(currency)));
    });
    AddWriterOf("limit", [](const Value& currency) {
        return std::to_string(PlayerWallet::GetCurrencyLimit(CurrencyIn(currency)));
    });
}
