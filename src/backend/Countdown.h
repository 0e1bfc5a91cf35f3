#pragma once

#include <cstdint>
#include <string>

/// Returns the time left as text, such as "01 D:01 H:01 M:01 S".
std::string CountdownText(int64_t seconds);
