/*
 * Encodes a texture's pixels with stb, which hands the finished bytes to Append piece by piece
 * until the string holds the whole file.
 */
#include "engine/render/PictureWriter.h"

#include "engine/render/Texture.h"

#include <stb/stb_image_write.h>

static void Append(void* bytes, void* data, int size)
{
    static_cast<std::string*>(bytes)->append(static_cast<const char*>(data), static_cast<size_t>(size));
}

std::string PictureWriter::ToPng(const Texture& texture)
{
    std::string bytes;
    // This setting is global in stb, so it is set before each picture in case other code has
    // changed it.
    stbi_flip_vertically_on_write(0);
    stbi_write_png_to_func(Append, &bytes, texture.Width(), texture.Height(), 4, texture.ReadPixels().data(),
                           texture.Width() * 4);
    return bytes;
}

std::string PictureWriter::ToJpeg(const Texture& texture, int quality)
{
    std::string bytes;
    stbi_flip_vertically_on_write(0);
    stbi_write_jpg_to_func(Append, &bytes, texture.Width(), texture.Height(), 4, texture.ReadPixels().data(), quality);
    return bytes;
}
