// Textures as the bytes of picture files. Slow: for saving, not for every frame.
#pragma once

#include <string>

class Texture;

namespace PictureWriter {

std::string ToPng(const Texture& texture);
/// `quality` goes from 1 to 100. The picture's alpha is lost.
std::string ToJpeg(const Texture& texture, int quality = 75);

}
