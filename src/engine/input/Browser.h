// The user's web browser.
#pragma once

#include <string>

namespace Browser {

/// Opens a page in the browser; false if it isn't a web address, or there is no browser. Without a window, the address
/// is only remembered.
bool Open(const std::string& url);
/// For tests: returns the address that was last passed to Open.
const std::string& LastAddress();

}
