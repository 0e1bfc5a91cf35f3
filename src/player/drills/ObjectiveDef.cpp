#include "player/drills/ObjectiveDef.h"

#include "engine/base/Fields.h"
#include "player/drills/UILoc.h"

#include <algorithm>
#include <array>

void FeedbackEntry::Describe(Fields& f) { MEMBERS(f, reason, feedback, feedbackKey); }

std::string FeedbackEntry::Find(const std::vector<FeedbackEntry>& entries, FailReason reason)
{
    const auto entry = std::ranges::find(entries, reason, &FeedbackEntry::reason);
    return entry == entries.end() ? std::string() : UILoc::Get(entry->feedbackKey, entry->feedback);
}

void ObjectiveDef::Describe(Fields& f)
{
    MEMBERS(f, description, descriptionKey, type, targetCount, specialTierGate, energyAutoRefillDisabled,
            blockPlayerInput, unblockInputOnOpponentSpecial, disableOpponentAI, feedbackMap);
}

std::string ObjectiveDef::GetDescription() const
{
    static const std::array<Text::Argument, 4> EmptyFormatArgs{"", "", "", ""};
    const std::string text = UILoc::Get(descriptionKey, description, EmptyFormatArgs);
    return Text::Join(Text::SplitWithoutEmpty(text, " "), " ");
}
