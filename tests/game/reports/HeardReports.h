// What the game reports while a test goes on: "Stash_Cleared: 12;3", and behind it the currency, the amount and the
// balance where money was moved.
#pragma once

#include "engine/base/Event.h"
#include "game/reports/Catalogue.h"
#include "services/remotedata/QVPluginsManager.h"

class HeardReports
{
public:
    HeardReports()
    {
        RegisterReports();
        m_hears = QVPluginsManager::OnQVAEventReceived.Connect([this](const QVAEventData& event) {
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
