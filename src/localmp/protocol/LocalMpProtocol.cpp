/*
 * Builds and reads the common form of all messages, a type byte followed by an optional body.
 */
#include "localmp/protocol/LocalMpProtocol.h"

#include "determinism/tables/TableLink.h"

// TableLink keeps its own copy of this number; the build stops if the two differ.
static_assert(TableLink::packetType == static_cast<uint8_t>(LocalMpProtocol::MessageType::LockstepTables));

namespace LocalMpProtocol {

static int malformed = 0;
int MalformedJsonCount() { return malformed; }

MessageType TypeOf(std::string_view message)
{
    return message.empty() ? MessageType::None : static_cast<MessageType>(message.front());
}

std::string Build(MessageType type) { return {static_cast<char>(type)}; }
std::string BuildJson(MessageType type, const Json& body) { return Build(type) + body.Write(); }

bool ReadJson(std::string_view message, const FieldType& type, void* body)
{
    // A type byte alone has no body to read and isn't counted as malformed.
    if (message.size() < 2) return false;
    Result<Json> json = Json::Parse(message.substr(1));
    bool isRead = json && json->IsObject() && FromJson(*json, type, body);
    malformed += !isRead;
    return isRead;
}

}
