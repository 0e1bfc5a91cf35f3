// The user's web browser.
#pragma once

#include <string>

namespace Browser {

/// Shows a page; false when the address isn't one of the web, or nothing can show it. Without a window the address is
/// only remembered.
bool Open(const std::string& url);
/// What was opened last.
const std::string& LastAddress();

}
