// Reads png and jpeg files, including those from outside: a picture's size is checked before memory for its pixels is
// taken. Callable from any thread.
#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <cstdint>
#include <string_view>
#include <vector>

/// Rows from the top down, four bytes a pixel.
struct Bitmap
{
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;
};

namespace PictureReader {

/// The largest allowed pictures: for the game's own files, and for those from the web.
inline constexpr size_t mostPixels = size_t{4096} * 4096, mostWebPixels = size_t{2048} * 2048;

Result<Bitmap> Read(std::string_view bytes, size_t most = mostPixels);
/// Reads only the picture's size, which costs nothing.
Result<Bitmap> Measure(std::string_view bytes, size_t most = mostPixels);

}
