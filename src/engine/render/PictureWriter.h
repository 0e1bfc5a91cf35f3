// Textures as the bytes of picture files. Slow: for saving, not for every frame.
#pragma once

#include <string>

class Texture;

namespace PictureWriter {

std::string ToPng(const Texture& texture);
/// 1 to 100; without its alpha.
std::string ToJpeg(const Texture& texture, int quality = 75);

}
