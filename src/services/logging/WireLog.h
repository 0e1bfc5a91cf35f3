// Writes the messages between the game and its backend to a file for developers: `build/kravix --wire FILE`. It
// contains a line for each request with its fields, and one for the reply; secrets are removed.
#pragma once

#include <string>
#include <vector>

struct WebField;
struct WebResponse;

namespace WireLog {

inline std::string path; // path of the file; empty: nothing is written, as in release builds

void Write(const std::string& tag, const std::string& path, const std::vector<WebField>& fields,
           const WebResponse& response, double seconds);

}
