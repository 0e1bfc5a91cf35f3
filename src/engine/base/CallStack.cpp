/*
 * Collects up to 48 return addresses and joins their names into lines.
 */
#include "engine/base/CallStack.h"

#include <array>
#include <cstdlib>
#include <memory>

#include <execinfo.h>

std::string CallStack()
{
    std::array<void*, 48> frames{};
    int count = backtrace(frames.data(), static_cast<int>(frames.size()));
    // The names and their array are one block, so a single free releases them.
    std::unique_ptr<char*, decltype(&std::free)> names(backtrace_symbols(frames.data(), count), std::free);
    std::string text;
    for (int i = 1; names && i < count; ++i) // 0 is this function
        text += (text.empty() ? "" : "\n") + std::string(names.get()[i]);
    return text;
}
