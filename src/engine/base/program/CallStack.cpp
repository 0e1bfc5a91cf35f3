/*
 * Turns return addresses into readable names by way of the dynamic linker's symbols. At most 48
 * frames are read, innermost first, and those without a symbol are left out.
 */
#include "engine/base/program/CallStack.h"

#include "engine/base/TypeName.h"

#include <array>

#include <dlfcn.h>
#include <execinfo.h>

static std::string FunctionNear(const void* address, bool mustBeginThere)
{
    Dl_info info{};
    // dladdr finds the nearest symbol at or before the address, so an exact start has to be
    // checked separately.
    if (!dladdr(address, &info) || !info.dli_sname || (mustBeginThere && info.dli_saddr != address)) return {};
    return TypeName(info.dli_sname);
}

std::vector<std::string> CallingFunctions()
{
    std::array<void*, 48> frames{};
    const int count = backtrace(frames.data(), static_cast<int>(frames.size()));
    std::vector<std::string> functions;
    for (int i = 0; i < count; ++i) {
        std::string name = FunctionNear(frames[static_cast<size_t>(i)], false);
        if (name.empty()) continue;
        // Names are collected before the check, so clearing the list drops this function's own
        // entry as well.
        functions.push_back(std::move(name));
        // leaves out this function and those that it has called
        if (functions.back().starts_with("CallingFunctions")) functions.clear();
    }
    return functions;
}

std::string FunctionAt(const void* address) { return FunctionNear(address, true); }

std::string CallStack()
{
    std::string text;
    for (const std::string& function : CallingFunctions()) text += (text.empty() ? "" : "\n") + function;
    return text;
}
