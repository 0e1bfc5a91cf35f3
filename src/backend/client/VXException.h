// Why the backend didn't do what it was asked.
#pragma once

#include "engine/data/Json.h"

#include <string>

struct VXException
{
    int err_code = 0;
    // Of what the client finds out by itself the first is in words and the second a name, such as E_NO_NETWORK; of what
    // the server reports it is the other way round. Whoever compares them relies on it.
    std::string err_str, err_msg;
    Json extra_data;
    std::string path; // that was asked, without its fields

    /// Nobody has said whether it was done.
    bool IsUnanswered() const { return err_code == -20; }
    std::string ToString() const;
};
