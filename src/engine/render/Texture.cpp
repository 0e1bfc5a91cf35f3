#include "engine/render/Texture.h"

#include "engine/base/program/Log.h"
#include "engine/net/MainThread.h"
#include "engine/render/PictureReader.h"
#include "engine/render/Window.h"

#include <epoxy/gl.h>

static constexpr int largestSide = 8192;

static GLenum PixelsOf(TextureFormat format) { return format == TextureFormat::Alpha ? GL_RED : GL_RGBA; }

std::shared_ptr<Texture> Texture::Create(int width, int height, TextureFormat format, const uint8_t* pixels)
{
    ASSERT(width > 0 && height > 0 && width <= largestSide && height <= largestSide, "a texture needs a sound size");
    std::shared_ptr<Texture> texture(new Texture);
    texture->m_width = width;
    texture->m_height = height;
    texture->m_format = format;
    if (!Window::CanDraw()) return texture;
    ASSERT(MainThread::IsCurrent(), "only the main thread can make textures");

    glGenTextures(1, &texture->m_handle);
    glBindTexture(GL_TEXTURE_2D, texture->m_handle);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    GLint inner = format == TextureFormat::Alpha ? GL_R8 : GL_RGBA8;
    std::vector<uint8_t> empty; // what a caller fills bit by bit starts out clear
    if (!pixels) empty.resize(static_cast<size_t>(width) * static_cast<size_t>(height) * 4);
    glTexImage2D(GL_TEXTURE_2D, 0, inner, width, height, 0, PixelsOf(format), GL_UNSIGNED_BYTE,
                 pixels ? pixels : empty.data());
    if (format == TextureFormat::Alpha) {
        const GLint whiteWithAlpha[] = {GL_ONE, GL_ONE, GL_ONE, GL_RED};
        glTexParameteriv(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_RGBA, whiteWithAlpha);
    }
    // Smaller versions are made of finished pictures only: an atlas that still grows would pay for them again and
    // again.
    if (pixels) glGenerateMipmap(GL_TEXTURE_2D);
    GLint smaller = Window::IsSoftwareDrawn() ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR_MIPMAP_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, pixels ? smaller : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    texture->SetRepeat(false);
    return texture;
}

std::shared_ptr<Texture> Texture::CreateTarget(int width, int height)
{
    std::shared_ptr<Texture> texture = Create(width, height, TextureFormat::Rgba);
    if (!Window::CanDraw()) return texture;
    glGenFramebuffers(1, &texture->m_framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, texture->m_framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture->m_handle, 0);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    return texture;
}

std::shared_ptr<Texture> Texture::Decode(const std::string& bytes)
{
    Result<Bitmap> bitmap = Window::CanDraw() ? PictureReader::Read(bytes) : PictureReader::Measure(bytes);
    return bitmap ? Create(*bitmap) : nullptr;
}

std::shared_ptr<Texture> Texture::Create(const Bitmap& bitmap)
{
    if (bitmap.width > largestSide || bitmap.height > largestSide) return nullptr;
    return Create(bitmap.width, bitmap.height, TextureFormat::Rgba, bitmap.pixels.data());
}

Texture::~Texture()
{
    if (!Window::CanDraw()) return;
    if (m_framebuffer) glDeleteFramebuffers(1, &m_framebuffer);
    if (m_handle) glDeleteTextures(1, &m_handle);
}

void Texture::Update(int x, int y, int width, int height, const uint8_t* pixels)
{
    ASSERT(x >= 0 && y >= 0 && x + width <= m_width && y + height <= m_height, "an update must lie in the texture");
    if (!m_handle || width <= 0 || height <= 0) return;
    glBindTexture(GL_TEXTURE_2D, m_handle);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, PixelsOf(m_format), GL_UNSIGNED_BYTE, pixels);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR); // its smaller versions are out of date
}

void Texture::SetRepeat(bool repeats)
{
    if (!m_handle) return;
    glBindTexture(GL_TEXTURE_2D, m_handle);
    GLint mode = repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, mode);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, mode);
}

std::vector<uint8_t> Texture::ReadPixels() const
{
    std::vector<uint8_t> pixels(static_cast<size_t>(m_width) * static_cast<size_t>(m_height) * 4);
    if (!m_handle) return pixels;
    glBindTexture(GL_TEXTURE_2D, m_handle);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glGetTexImage(GL_TEXTURE_2D, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    return pixels;
}
