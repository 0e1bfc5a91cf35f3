// The reason why a request to the backend has failed.
#pragma once

#include "engine/data/Json.h"

#include <string>

struct VXException
{
    int err_code = 0;
    // The reason, as a code and a description. For failures that the client notices itself, err_msg is the code, such
    // as E_NO_NETWORK; for those that the server reports, err_str is. Code that compares them relies on that.
    std::string err_str, err_msg;
    Json extra_data;
    std::string path; // path of the request, without its fields

    /// Whether no answer came, so that the request may have been carried out.
    bool IsUnanswered() const { return err_code == -20; }
    std::string ToString() const;
};
