/*
 * Demangles compiler names through the C++ ABI library; text that it can't demangle comes back
 * unchanged.
 */
#include "engine/base/TypeName.h"

#include <cstdlib>
#include <cxxabi.h>
#include <memory>

std::string TypeName(const char* compilerName)
{
    int status = 0;
    // __cxa_demangle allocates the name with malloc, so free must release it.
    std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(compilerName, nullptr, nullptr, &status),
                                                     &std::free);
    return name ? name.get() : compilerName;
}
