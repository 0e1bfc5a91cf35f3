#include "backend/chat/QV_ChatMessage.h"

#include "backend/UserNames.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/async/UserNameRules.h"
#include "engine/data/OneLine.h"
#include "engine/data/Text.h"

#include <ranges>

bool QV_ChatMessage::IsMatched(const std::string& uName) const { return UserNameRules::IsMatched(fromName, uName); }

bool QV_ChatMessage::IsMine() const { return QV_AsyncMultiplayer::IsMatched(fromName); }

std::string QV_ChatMessage::Clean(const std::string& typed)
{
    constexpr size_t longest = 500;
    const std::string line = OneLine(typed, longest);
    return UserNames::CensorLine(Text::Replace(line, "<censored>", QV_ServerLayer::ProfanityReplaceBy));
}

static constexpr std::pair<const char*, const char*> escapes[] = {{"%", "%25"}, {"<", "%3C"}, {">", "%3E"}};

std::string QV_ChatMessage::Pack() const
{
    std::string packed;
    for (std::string field : {std::to_string(static_cast<int>(msgType)), fromName, displayName, toName, toDisplayName,
                              message, std::to_string(timeStampSec), id}) {
        for (const auto& [sign, written] : escapes) field = Text::Replace(field, sign, written);
        packed += field + "<";
    }
    return packed;
}

std::shared_ptr<QV_ChatMessage> QV_ChatMessage::Unpack(const std::string& packed)
{
    std::vector<std::string> fields = Text::Split(packed, "<");
    if (fields.size() < 8) return nullptr;
    for (std::string& field : fields)
        for (const auto& [sign, written] : std::views::reverse(escapes)) field = Text::Replace(field, written, sign);
    const std::optional<int64_t> time = Text::ToInt64(fields[6]);
    auto read = std::make_shared<QV_ChatMessage>();
    read->msgType = ChatChannelType::UserToUser;
    read->fromName = fields[1];
    read->displayName = fields[2];
    read->toName = fields[3];
    read->toDisplayName = fields[4];
    read->message = Clean(fields[5]);
    read->timeStampSec = time.value_or(0);
    read->id = fields[7];
    read->bHistory = true;
    return time && read->IsValid() ? read : nullptr;
}
