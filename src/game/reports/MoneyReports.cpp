// How currencies come and go, and gifts that wait in the inbox.
#include "services/analytics/ReportCatalogue.h"

using namespace Reports;

void MoneyReports()
{
    AddRows({
        {"OnWalletUpdate", "Wallet_Update", 11, "0 'Wallet_Update', 1 @screen, 3 currency:limit, 10 type",
         Money{"#currency", "amount"}},
        {"OnRewardToInbox", "REWARD_TO_INBOX_MR", 1, "0 reward + '#' + id"},
    });
}
