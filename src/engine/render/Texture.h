// A picture in graphics memory. Without a window it only knows its size. Rows go from the top down, and so does v of
// its texture coordinates; that also holds for pictures that cameras draw into it.
#pragma once

#include "engine/data/Asset.h"

#include <cstdint>
#include <memory>
#include <vector>

struct Bitmap;

enum class TextureFormat : int
{
    Rgba,
    Alpha, // one byte per pixel, drawn as white with that alpha: for glyphs
};

class Texture : public Asset
{
public:
    static constexpr int largestSide = 8192;

    static std::shared_ptr<Texture> Create(int width, int height, TextureFormat format,
                                           const uint8_t* pixels = nullptr);
    /// Makes a texture of a picture. Null when a side is longer than graphics cards take.
    static std::shared_ptr<Texture> Create(const Bitmap& bitmap);
    /// A picture that cameras can draw into.
    static std::shared_ptr<Texture> CreateTarget(int width, int height);
    /// Decodes png or jpeg bytes; null if they are neither. Read large pictures, and those from the web, with
    /// PictureReader in the background.
    static std::shared_ptr<Texture> Decode(const std::string& bytes);
    ~Texture() override;

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    void Update(int x, int y, int width, int height, const uint8_t* pixels);
    void SetRepeat(bool repeats);
    /// Returns the texture's pixels, four bytes for each. Slow: for tests and saved pictures.
    std::vector<uint8_t> ReadPixels() const;
    unsigned Handle() const { return m_handle; }
    /// The framebuffer for drawing into this texture; 0 if it isn't a target.
    unsigned Framebuffer() const { return m_framebuffer; }

private:
    Texture() = default;
    int m_width = 0;
    int m_height = 0;
    TextureFormat m_format = TextureFormat::Rgba;
    unsigned m_handle = 0;
    unsigned m_framebuffer = 0;
};
