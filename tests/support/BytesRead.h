#pragma once

#include <fstream>
#include <string>

/// By the whole process so far, from wherever.
inline size_t BytesRead()
{
    std::string name;
    size_t bytes = 0;
    std::ifstream("/proc/self/io") >> name >> bytes;
    return bytes;
}
