#include "engine/render/Texture.h"

#include "engine/base/program/Log.h"
#include "engine/net/MainThread.h"
#include "engine/net/ThreadPool.h"
#include "engine/render/PictureReader.h"
#include "engine/render/TextureUploads.h"
#include "engine/render/Window.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <mutex>
#include <utility>

static constexpr int largestSide = 8192;

static GLenum PixelsOf(TextureFormat format) { return format == TextureFormat::Alpha ? GL_RED : GL_RGBA; }

namespace {

/// What a texture without pixels waits for.
struct PictureFile
{
    std::string bytes;
    std::weak_ptr<Texture> texture;
    std::once_flag isRead; // by whoever comes first: a thread of the pool, or the main one, which needs it
    std::vector<uint8_t> pixels;
    std::string error;

    void Read()
    {
        std::call_once(isRead, [this] {
            Result<Bitmap> bitmap = PictureReader::Read(bytes);
            error = bitmap.Error();
            if (bitmap) pixels = std::move(bitmap->pixels);
        });
    }
};

std::vector<std::shared_ptr<PictureFile>>& Unfinished()
{
    static auto& files = *new std::vector<std::shared_ptr<PictureFile>>;
    return files;
}

}

static GLuint NewHandle(TextureFormat format)
{
    ASSERT(MainThread::IsCurrent(), "only the main thread can make textures");
    GLuint handle = 0;
    glGenTextures(1, &handle);
    glBindTexture(GL_TEXTURE_2D, handle);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    if (format == TextureFormat::Alpha) {
        const GLint whiteWithAlpha[] = {GL_ONE, GL_ONE, GL_ONE, GL_RED};
        glTexParameteriv(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_RGBA, whiteWithAlpha);
    }
    return handle;
}

/// Its smaller versions are made of finished pictures only: an atlas that still grows would pay for them again and
/// again.
static void Fill(const Texture& texture, TextureFormat format, const uint8_t* pixels)
{
    const int width = texture.Width(), height = texture.Height();
    glBindTexture(GL_TEXTURE_2D, texture.Handle());
    // Known before the pixels come, or the driver makes room for them twice.
    GLint smaller = Window::IsSoftwareDrawn() ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR_MIPMAP_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, pixels ? smaller : GL_LINEAR);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    // Asked for like this, colours lie in memory as they do in windows: llvmpipe's quick way takes only those.
    const bool isAlpha = format == TextureFormat::Alpha;
    glTexImage2D(GL_TEXTURE_2D, 0, isAlpha ? GL_R8 : GL_RGBA, width, height, 0, isAlpha ? GL_RED : GL_BGRA,
                 GL_UNSIGNED_BYTE, nullptr);
    std::vector<uint8_t> empty; // what a caller fills bit by bit starts out clear
    if (!pixels) empty.resize(static_cast<size_t>(width) * static_cast<size_t>(height) * 4);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, width, height, PixelsOf(format), GL_UNSIGNED_BYTE,
                    pixels ? pixels : empty.data());
    if (pixels) glGenerateMipmap(GL_TEXTURE_2D);
}

/// Its pixels are needed now.
static void FinishIfUnread(const Texture& texture)
{
    const auto isIts = [&](const std::shared_ptr<PictureFile>& file) { return file->texture.lock().get() == &texture; };
    if (std::ranges::any_of(Unfinished(), isIts)) TextureUploads::Finish();
}

void TextureUploads::Finish()
{
    for (const std::shared_ptr<PictureFile>& file : std::exchange(Unfinished(), {})) {
        const std::shared_ptr<Texture> texture = file->texture.lock();
        if (!texture) continue;
        file->Read();
        std::vector<uint8_t>& pixels = file->pixels;
        if (!file->error.empty()) {
            Log::Error("a damaged picture stays white: " + file->error);
            pixels.assign(static_cast<size_t>(texture->Width()) * static_cast<size_t>(texture->Height()) * 4, 255);
        }
        Fill(*texture, TextureFormat::Rgba, pixels.data());
    }
}

std::shared_ptr<Texture> Texture::Create(int width, int height, TextureFormat format, const uint8_t* pixels)
{
    ASSERT(width > 0 && height > 0 && width <= largestSide && height <= largestSide, "a texture needs a sound size");
    std::shared_ptr<Texture> texture(new Texture);
    texture->m_width = width;
    texture->m_height = height;
    texture->m_format = format;
    if (!Window::CanDraw()) return texture;
    texture->m_handle = NewHandle(format);
    texture->SetRepeat(false);
    Fill(*texture, format, pixels);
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
    const Result<Bitmap> size = PictureReader::Measure(bytes);
    if (!size || size->width > largestSide || size->height > largestSide) return nullptr;
    std::shared_ptr<Texture> texture(new Texture);
    texture->m_width = size->width;
    texture->m_height = size->height;
    if (!Window::CanDraw()) return texture;
    texture->m_handle = NewHandle(TextureFormat::Rgba);
    texture->SetRepeat(false);
    auto file = std::make_shared<PictureFile>(bytes, texture);
    Unfinished().push_back(file);
    ThreadPool::Run([file] { file->Read(); });
    return texture;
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
    FinishIfUnread(*this);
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
    FinishIfUnread(*this);
    glBindTexture(GL_TEXTURE_2D, m_handle);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glGetTexImage(GL_TEXTURE_2D, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    return pixels;
}
