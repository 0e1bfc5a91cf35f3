#include "backend/client/VXSession.h"

#include "backend/client/Reply.h"

std::shared_ptr<VXSession> VXSession::Read(const Json& json, VXUser&)
{
    auto session = std::make_shared<VXSession>();
    session->sess_id = Reply::Need(json, "sess_id").Text();
    return session;
}
