// Currencies of events that end. When a currency's time is over, or another one replaces it, the player's balance is
// converted to the currency that was promised. PlayerData owns this.
#pragma once

#include "core/data/PackedRecord.h"
#include "items/kinds/eCurrency.h"

#include <array>
#include <cstdint>
#include <string>

class PackedText;
class PlayerWallet;
struct SPECIAL_CURRENCY;

class SpecialCurrencyManager
{
public:
    /// One of the wallet's special currencies, with the settings at the time when the player earned it.
    struct Slot : PackedRecord
    {
        int id = 0;
        int64_t startTime = 0;
        int64_t endTime = 0;
        float conversionRate = 0.0f;
        eCurrency target = eCurrency::Gold;
        std::string name;

        bool isActive = false; // whether the currency can be used now, because its time has begun and isn't over
        int convertedFrom = 0; // the amount that was converted; 0 once the player was told
        int convertedTo = 0;
        eCurrency convertedInto = eCurrency::Gold;
        std::string convertedName;

        void Pack(PackedText& f);
    };

    /// Returns the table's current settings; null for currencies that never end.
    static const SPECIAL_CURRENCY* PublishedSettings(eCurrency currency);

    /// Converts currencies whose time is over. Called once the player is known.
    void CheckAndUpdateCurrencies(PlayerWallet& wallet);

    std::string Pack() const;
    /// Reads the saved settings of the currencies. Returns false if some of the text was invalid.
    bool LoadData(const std::string& data);

    std::array<Slot, 6> slots;
};
