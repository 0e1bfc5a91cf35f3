// The currencies of events that end. Whatever the player still has of one when its time is over, or when another takes
// its place, becomes the currency that it was promised to become. PlayerData owns it.
#pragma once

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
    /// One of the wallet's special currencies, as it was when the player earned it.
    struct Slot
    {
        int id = 0;
        int64_t startTime = 0;
        int64_t endTime = 0;
        float conversionRate = 0.0f;
        eCurrency target = eCurrency::Gold;
        std::string name;

        bool isActive = false; // today's, in its time
        int convertedFrom = 0; // so much of it, to be told to the player
        int convertedTo = 0;
        eCurrency convertedInto = eCurrency::Gold;
        std::string convertedName;

        void Pack(PackedText& f);
    };

    /// What the tables say of one now. Null for a currency that always stays.
    static const SPECIAL_CURRENCY* Published(eCurrency currency);

    /// Once the player is known.
    void CheckAndUpdateCurrencies(PlayerWallet& wallet);

    std::string Pack() const;
    /// False where some of it made no sense.
    bool LoadData(const std::string& data);

    std::array<Slot, 6> slots;
};
