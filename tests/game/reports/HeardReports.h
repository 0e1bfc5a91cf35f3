// What the game reports while a test goes on: "Stash_Cleared: 12;3", and behind it the currency, the amount and the
// balance where money was moved.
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
            const std::string read = ReportReader::Explain(event.EventName, event.SubEventName);
            EXPECT_TRUE(read.starts_with("  ")) << "no row, or another number of fields: " << read;
            names.push_back(event.EventName);
            texts.push_back(event.EventName + ": " + event.SubEventName);
            if (!event.CurrencyName.empty())
                texts.back() += " " + event.CurrencyName + " " + event.CurrencyValue + " " + event.AccountBalance;
        });
    }
    /// Since the last time.
    std::vector<std::string> TakeNames() { return texts.clear(), std::exchange(names, {}); }
    std::vector<std::string> TakeTexts() { return names.clear(), std::exchange(texts, {}); }

    std::vector<std::string> names, texts;

private:
    Connection m_hears;
};
