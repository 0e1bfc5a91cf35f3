// The user's web browser.
#pragma once

#include <string>

namespace Browser {

/// Opens a page in the browser; false if it isn't a web address, or there is no browser. Without a window, the address
/// is only remembered.
bool Open(const std::string& url);
/// Returns the address that was opened last.
const std::string& LastAddress(); // for tests

}
