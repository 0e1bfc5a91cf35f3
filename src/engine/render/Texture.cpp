#include "engine/render/Texture.h"

#include "engine/base/program/Guarded.h"
#include "engine/net/Ahead.h"
#include "engine/net/MainThread.h"
#include "engine/render/PictureReader.h"
#include "engine/render/TextureUploads.h"
#include "engine/render/Window.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <utility>

static GLenum PixelsOf(TextureFormat format) { return format == TextureFormat::Alpha ? GL_RED : GL_RGBA; }

static int BytesPerPixel(TextureFormat format) { return format == TextureFormat::Alpha ? 1 : 4; }

namespace {

/// A picture with its blue channel before the red one, followed by smaller versions of it for distant views, down to a
/// single pixel.
using Versions = std::vector<Bitmap>;

/// The picture file that a texture without pixels waits for.
struct PictureFile
{
    std::weak_ptr<Texture> texture;
    Ahead<Result<Versions>> versions;
};

std::vector<PictureFile>& Unfinished()
{
    static auto& files = *new std::vector<PictureFile>;
    return files;
}

}

/// Returns the picture at half its size; each pixel is the average of four.
static Bitmap Halve(const Bitmap& picture, int bytesPerPixel)
{
    Bitmap half{std::max(picture.width / 2, 1), std::max(picture.height / 2, 1), {}};
    const auto pixel = static_cast<size_t>(bytesPerPixel);
    const size_t row = static_cast<size_t>(picture.width) * pixel;
    const size_t right = picture.width > 1 ? pixel : 0, below = picture.height > 1 ? row : 0;
    half.pixels.resize(static_cast<size_t>(half.width) * static_cast<size_t>(half.height) * pixel);
    uint8_t* into = half.pixels.data();
    for (size_t y = 0; y < static_cast<size_t>(half.height); ++y) {
        const uint8_t* from = picture.pixels.data() + y * 2 * row;
        for (size_t x = 0; x < static_cast<size_t>(half.width); ++x, from += pixel * 2)
            for (size_t i = 0; i < pixel; ++i)
                *into++ = static_cast<uint8_t>(
                    (from[i] + from[i + right] + from[i + below] + from[i + right + below] + 2) / 4);
    }
    return half;
}

/// Adds smaller versions of the picture. The driver could make them, but if the processor draws, it would first compile
/// programs for this on the main thread.
static Versions WithSmallerOnes(Bitmap picture, TextureFormat format)
{
    if (format == TextureFormat::Rgba)
        for (size_t i = 0; i + 3 < picture.pixels.size(); i += 4) std::swap(picture.pixels[i], picture.pixels[i + 2]);
    Versions versions;
    versions.push_back(std::move(picture));
    while (versions.back().width > 1 || versions.back().height > 1)
        versions.push_back(Halve(versions.back(), BytesPerPixel(format)));
    return versions;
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

/// Uploads the texture's pixels. Only finished pictures have smaller versions: an atlas that still grows would pay for
/// them again and again.
static void Fill(const Texture& texture, TextureFormat format, const Versions& versions)
{
    glBindTexture(GL_TEXTURE_2D, texture.Handle());
    // Set before the pixels are uploaded, or the driver allocates memory twice.
    GLint smaller = Window::IsSoftwareDrawn() ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR_MIPMAP_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, versions.size() > 1 ? smaller : GL_LINEAR);
    // Keeps pictures sharp that are seen from low angles. llvmpipe would draw wrong colours, so SceneShaders helps
    // there.
    constexpr float mostSamples = 8.0f;
    if (versions.size() > 1 && !Window::IsSoftwareDrawn() &&
        epoxy_has_gl_extension("GL_EXT_texture_filter_anisotropic"))
        glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_MAX_ANISOTROPY_EXT, mostSamples);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    // Colours are uploaded as GL_BGRA, the order in which windows store them, too: llvmpipe is only fast if both orders
    // are the same.
    const bool isAlpha = format == TextureFormat::Alpha;
    for (GLint level = 0; const Bitmap& version : versions)
        glTexImage2D(GL_TEXTURE_2D, level++, isAlpha ? GL_R8 : GL_RGBA, version.width, version.height, 0,
                     isAlpha ? GL_RED : GL_BGRA, GL_UNSIGNED_BYTE, version.pixels.data());
}

static Bitmap Blank(int width, int height, TextureFormat format, uint8_t value)
{
    const size_t size = static_cast<size_t>(width) * static_cast<size_t>(height);
    return {width, height, std::vector<uint8_t>(size * static_cast<size_t>(BytesPerPixel(format)), value)};
}

/// If the texture still waits for its picture file, waits until this file was read.
static void FinishIfUnread(const Texture& texture)
{
    const auto isIts = [&](const PictureFile& file) { return file.texture.lock().get() == &texture; };
    if (std::ranges::any_of(Unfinished(), isIts)) TextureUploads::Finish();
}

static void Finish(const Texture& texture, const Result<Versions>& versions)
{
    if (versions) return Fill(texture, TextureFormat::Rgba, *versions);
    Log::Error("a damaged picture stays white: " + versions.Error());
    Fill(texture, TextureFormat::Rgba, {Blank(texture.Width(), texture.Height(), TextureFormat::Rgba, 255)});
}

void TextureUploads::Finish()
{
    for (const PictureFile& file : std::exchange(Unfinished(), {})) {
        const std::shared_ptr<Texture> texture = file.texture.lock();
        if (!texture) continue;
        Guarded([&] { ::Finish(*texture, file.versions.Get()); }, // reading a picture may fail for lack of memory
                [] { return "while a picture was read; the others go on"; });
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
    // without pixels, the picture starts out clear, and the caller fills it bit by bit
    Bitmap picture = Blank(width, height, format, 0);
    if (pixels) std::copy_n(pixels, picture.pixels.size(), picture.pixels.data());
    Fill(*texture, format, pixels ? WithSmallerOnes(std::move(picture), format) : Versions{std::move(picture)});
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
    Unfinished().push_back({texture, Ahead<Result<Versions>>([bytes]() -> Result<Versions> {
                                Result<Bitmap> bitmap = PictureReader::Read(bytes);
                                if (!bitmap) return Failure{bitmap.Error()};
                                return WithSmallerOnes(std::move(*bitmap), TextureFormat::Rgba);
                            })});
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
    // shows the full-size picture only, since its smaller versions are out of date now
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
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
