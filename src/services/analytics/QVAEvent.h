// An event in the game, as it is reported to the game's makers: a name, and up to 26 texts.
#pragma once

#include <string>
#include <vector>

struct QVAEvent
{
    static constexpr size_t fieldCount = 26;

    std::string name;
    /// The sub-event, followed by parameters 1 to 25. Some events have another number of fields.
    std::vector<std::string> fields = std::vector<std::string>(fieldCount);
    // the currency, the amount and the new balance; only for events in which money was earned or spent
    std::string currencyName, currencyValue, accountBalance;

    /// Returns all fields, separated by semicolons. A field that contains semicolons also takes the places of the next
    /// fields.
    std::string SubEventName() const;
    void Send() const;
};
