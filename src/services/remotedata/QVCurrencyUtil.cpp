#include "services/remotedata/QVCurrencyUtil.h"

#include "engine/base/Fields.h"
#include "services/logging/Debug.h"
#include "services/platform/QVEngineManager.h"
#include "services/utilities/NetworkUtil.h"
#include "services/utilities/ProjectManager.h"
#include "services/utilities/QVJsonHelper.h"
#include "services/utilities/QVPlayerPref.h"
#include "services/utilities/Util.h"

constexpr const char* KEY_LAST_UPDATED = "QV_CURRENCY_LAST_UPDATED_TIME";

struct CurrencyData
{
    std::string name, currencySymbol, currencyCode, countryCode;
    double amount = 0.0; // amount of this currency that one US dollar is worth

    void Describe(Fields& f) { MEMBERS(f, name, currencySymbol, currencyCode, countryCode, amount); }
};

using Currencies = std::map<std::string, CurrencyData>;
static Currencies s_currencyDataDict;

static std::string RatesPath() { return QVEngineManager::GetQVPluginsDataFolderPath() + "/currency_data.txt"; }

static const Currencies& Loaded()
{
    if (s_currencyDataDict.empty())
        s_currencyDataDict = Util::ReadObjectFromStorage<Currencies>(RatesPath()).value_or(Currencies());
    return s_currencyDataDict;
}

static bool IsDateChanged()
{
    DateTime last = Util::GetDateFromMillis(QVPlayerPref::GetString(KEY_LAST_UPDATED, "0"));
    return Util::HasPassed(86'400'000, Util::GetMilliSeconds(last));
}

static void Take(const std::string& answer)
{
    // limit for the size of the list: ten times that of one with all currencies of the world
    constexpr size_t mostBytes = 256 << 10;
    std::optional<std::string> text = Util::DecompressToString(answer, mostBytes);
    auto list = QVJsonHelper::Deserialize<std::vector<CurrencyData>>(text.value_or(""));
    if (!list || list->empty())
        return Debug::Log("QVCurrencyUtil.GetCurrencyDataFromServer()->>Error In Decompressing Data");
    for (CurrencyData& currency : *list) s_currencyDataDict[currency.currencyCode] = currency;
    bool isSaved = Util::WriteObjectToStorage(s_currencyDataDict, RatesPath());
    Debug::LogFormat("QVCurrencyUtil.UpdateCurrencyData()->>DataSaved :{0}", isSaved);
    QVPlayerPref::SetString(KEY_LAST_UPDATED, std::to_string(Util::GetMilliSeconds(DateTime::UtcNow())));
}

bool QVCurrencyUtil::isInitialized() { return !s_currencyDataDict.empty(); }

void QVCurrencyUtil::Initialize(std::function<void()> callback)
{
    auto finish = [callback = std::move(callback)](const NetworkUtil::Answer& answer, const ResponseHeader&) {
        if (answer) Take(*answer);
        if (callback) callback();
    };
    if (!IsDateChanged() && !Loaded().empty()) return finish(std::nullopt, {});
    NetworkUtil::WebRequest(ProjectManager::GetInstance().currencyUrl, "", 20, finish, HTTPMethod::GET,
                            "QVCurrencyUtil.GetCurrencyDataFromServer()->>");
}

double QVCurrencyUtil::GetPriceInUSD(double localPrice, const std::string& currencyCode)
{
    auto currency = Loaded().find(currencyCode);
    if (currency != Loaded().end() && currency->second.amount > 0.0) return localPrice / currency->second.amount;
    Debug::LogFormat("QVCurrencyUtil.GetPriceInUSD()->>Unable to find CurrencyCode: {0}", currencyCode);
    return 0.0;
}
double QVCurrencyUtil::GetPriceInUSD(std::string_view localPrice, const std::string& currencyCode)
{
    return GetPriceInUSD(Util::ConvertStringToDouble(localPrice, 0.0), currencyCode);
}
