// Something that happened in the game, as whoever makes it is told: a name, and up to 26 texts.
#pragma once

#include <string>
#include <vector>

struct QVAEvent
{
    static constexpr size_t fieldCount = 26;

    std::string name;
    /// The sub-event, then its parameters 1 to 25. Some events have other numbers of them.
    std::vector<std::string> fields = std::vector<std::string>(fieldCount);
    std::string currencyName, currencyValue, accountBalance; // where money moved

    /// All fields with semicolons between them. One that has semicolons itself takes the places of the next ones, too.
    std::string SubEventName() const;
    void Send() const;
};
