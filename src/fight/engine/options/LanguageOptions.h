// The fight's own alerts in one language. %round%, %number% and %character% are replaced when an alert is shown.
#pragma once

#include <string>

class Fields;

struct LanguageOptions
{
    std::string round = "Round %round%";
    std::string fight = "Fight!";
    std::string firstHit = "First Hit!";
    std::string combo = "%number% hit combo!";
    std::string parry = "Parry!";
    std::string counterHit = "Counter!";
    std::string victory = "%character% wins!";
    std::string perfect = "Perfect!";
    std::string ko = "K.O.";
    bool defaultSelection = false;

    void Describe(Fields& f);
};
