#include "backend/client/VXNotificationMessage.h"

// At rest: what the kinds of messages hold.
VXNotificationMessage VXNotificationMessage::Read(const Json& message, const std::shared_ptr<VXUser>& receiver)
{
    return {.receiver = receiver, .raw_msg = message};
}
