// A match between two users that the backend keeps.
#pragma once

#include "engine/data/Json.h"

#include <memory>
#include <string>

class VXUser;

// At rest: all but its id.
class VXSession
{
public:
    std::string sess_id;

    static std::shared_ptr<VXSession> Read(const Json& json, VXUser& user);
};
