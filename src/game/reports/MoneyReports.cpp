// Changes of currencies, and gifts that wait in the inbox.
#include "services/analytics/ReportCatalogue.h"

using namespace Reports;

// Registers the events about money entirely as rows, with no sender functions: the text of a row
// assigns the report's arguments to numbered fields, and Money names the currency and the amount.
// An exchange of special currencies has two rows, one marked 'Sink' for what is given and one
// marked 'Source' for what is received.
void MoneyReports()
{
    // The names in a row must match the arguments of the report, so rename them in both places.
    AddRows({
        {"OnWalletUpdate", "Wallet_Update", 11, "0 'Wallet_Update', 1 @place, 3 currency:limit, 10 type",
         Money{"#currency", "amount"}},
        {"OnRewardToInbox", "REWARD_TO_INBOX_MR", 1, "0 reward + '#' + id"},
        {"OnLoginReward", "Login_Reward", 11, "0 source, 6 @level, 10 'Source'", Money{"'0'", "gold"}},
        {"Currency_Conversion", "Currency_Conversion", 11, "0 'Insufficient_Coin', 6 @level, 8 @sourcePlace, 10 type",
         Money{"#currency", "amount"}},
        {"OnSpecialCurrencyConversion", "Special_Currency_Conv_From", 11, "0 name, 1 start, 2 end, 10 'Sink'",
         Money{"id", "amount", "from:balance"}},
        {"OnSpecialCurrencyConverted", "Special_Currency_Conv_To", 11, "0 id, 1 from, 2 name, 10 'Source'",
         Money{"#into", "amount"}},
        {"OnCurrencyOverflow", "Currency_Overflow", 26, "0 isClaimed?Yes:No, 3 currency:limit, 6 @level, 10 'Source'",
         Money{"#currency", "amount"}},
        {"Loot_Keys_Conversion", "=event", 26,
         "0 from, 1 count, 2 fromText, 3 to, 4 made, 5 toText, 6 @level, 7 isAll?TRUE:FALSE"},
        {"Cash_Multiplier_Apply", "Cash_Mult_Apply", 26, "0 boost, 1 percent, 2 seconds, 3 replaces?Yes:No"},
        {"Cash_Multiplier_Bonus", "Cash_Bonus", 26, "0 bonus, 1 amount, 2 boost, 3 percent, 4 seconds, 5 @place"},
    });
}
