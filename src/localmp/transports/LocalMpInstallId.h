// Tells this installation from others: a host that begins anew is still the same one.
#pragma once

#include <string>

namespace LocalMpInstallId {

/// 8 hexadecimal digits, made when first asked for and kept in the preferences.
std::string Value();

}
