// Records the game's reports during a test, such as "Stash_Cleared: 12;3". If money was moved, the currency, the amount
// and the balance follow.
#pragma once

#include "engine/base/Event.h"
#include "game/reports/Catalogue.h"
#include "services/analytics/ReportReader.h"
#include "services/remotedata/QVPluginsManager.h"

#include <gtest/gtest.h>

class HeardReports
{
public:
    HeardReports()
    {
        RegisterReports();
        m_hears = QVPluginsManager::OnQVAEventReceived.Connect([this](const QVAEventData& event) {
            const std::string read = ReportReader::DescribeReport(event.EventName, event.SubEventName);
            EXPECT_TRUE(read.starts_with("  ")) << "no row, or another number of fields: " << read;
            names.push_back(event.EventName);
            texts.push_back(event.EventName + ": " + event.SubEventName);
            if (!event.CurrencyName.empty())
                texts.back() += " " + event.CurrencyName + " " + event.CurrencyValue + " " + event.AccountBalance;
        });
    }
    /// Names of the reports since the last call.
    std::vector<std::string> TakeNames() { return texts.clear(), std::exchange(names, {}); }
    std::vector<std::string> TakeTexts() { return names.clear(), std::exchange(texts, {}); }

    std::vector<std::string> names, texts;

private:
    Connection m_hears;
};
