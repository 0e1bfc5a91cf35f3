#pragma once

#include <fstream>
#include <string>

/// Returns the bytes that the whole process has read so far.
inline size_t BytesRead()
{
    std::string name;
    size_t bytes = 0;
    std::ifstream("/proc/self/io") >> name >> bytes;
    return bytes;
}
