// What goes between the game and its backend, written to a file for developers: `build/kravix --wire FILE`. A line for
// each request and its fields, and the reply; secrets are blanked.
#pragma once

#include <string>
#include <vector>

struct WebField;
struct WebResponse;

namespace WireLog {

inline std::string path; // empty: nothing is written, as in release builds

void Write(const std::string& tag, const std::string& path, const std::vector<WebField>& fields,
           const WebResponse& response, double seconds);

}
