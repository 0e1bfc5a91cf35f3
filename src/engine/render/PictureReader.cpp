/*
 * Decodes png and jpeg pictures from memory into rows of RGBA bytes, or reads just their size.
 * Read and Measure share one path: ReadAny picks the decoder by the first bytes, the decoder reads
 * the header, and MakeRoom checks the size before the pixels get memory. Measure stops there, so
 * its bitmap has no pixels. Errors come back as a Failure with a message.
 */
#include "engine/render/PictureReader.h"

#include <memory>
#include <png.h>
#include <string>
#include <turbojpeg.h>

enum class Want : int
{
    Size,
    Pixels
};

static Failure TooLarge(size_t width, size_t height)
{
    return {"a picture of " + std::to_string(width) + "x" + std::to_string(height) + " is too large"};
}

static bool MakeRoom(Bitmap& bitmap, size_t width, size_t height, size_t most, Want want)
{
    // Dividing avoids the overflow that width * height could have. With most at 16777216 and a
    // height of 4096, a width of 4096 passes and 4097 doesn't. The height is tested first, since
    // it is the divisor.
    if (height == 0 || width > most / height) return false;
    bitmap.width = static_cast<int>(width);
    bitmap.height = static_cast<int>(height);
    if (want == Want::Pixels) bitmap.pixels.resize(width * height * 4);
    return true;
}

static Result<Bitmap> ReadPng(std::string_view bytes, size_t most, Want want)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    // Frees what libpng has allocated on every way out, also when only the size is wanted.
    std::unique_ptr<png_image, decltype(&png_image_free)> owner(&image, png_image_free);
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return Failure{image.message};
    Bitmap bitmap;
    if (!MakeRoom(bitmap, image.width, image.height, most, want)) return TooLarge(image.width, image.height);
    if (want == Want::Size) return bitmap;
    // Set after the header is read, because that fills in the file's own format. libpng then
    // converts to the four bytes a pixel for which MakeRoom made room.
    image.format = PNG_FORMAT_RGBA;
    if (!png_image_finish_read(&image, nullptr, bitmap.pixels.data(), 0, nullptr)) return Failure{image.message};
    return bitmap;
}

static Result<Bitmap> ReadJpeg(std::string_view bytes, size_t most, Want want)
{
    std::unique_ptr<void, decltype(&tjDestroy)> decoder(tjInitDecompress(), tjDestroy);
    const auto* data = reinterpret_cast<const unsigned char*>(bytes.data());
    int width = 0, height = 0, ignored = 0;
    // The subsampling and the colour space aren't needed, since the decoder converts to RGBA by
    // itself.
    if (tjDecompressHeader3(decoder.get(), data, bytes.size(), &width, &height, &ignored, &ignored) != 0)
        return Failure{tjGetErrorStr2(decoder.get())};
    Bitmap bitmap;
    if (!MakeRoom(bitmap, static_cast<size_t>(width), static_cast<size_t>(height), most, want))
        return TooLarge(static_cast<size_t>(width), static_cast<size_t>(height));
    if (want == Want::Size) return bitmap;
    // The 0 after the width means rows without gaps. The flag makes progressive files with an
    // excessive number of scans fail, as a small file could otherwise keep the decoder busy for
    // very long.
    int result = tjDecompress2(decoder.get(), data, bytes.size(), bitmap.pixels.data(), width, 0, height, TJPF_RGBA,
                               TJFLAG_LIMITSCANS);
    // Ignores warnings, since many good files have a byte too many somewhere.
    if (result != 0 && tjGetErrorCode(decoder.get()) == TJERR_FATAL) return Failure{tjGetErrorStr2(decoder.get())};
    return bitmap;
}

static Result<Bitmap> ReadAny(std::string_view bytes, size_t most, Want want)
{
    // The content decides, so a wrong file extension does no harm.
    if (bytes.starts_with("\x89PNG")) return ReadPng(bytes, most, want);
    if (bytes.starts_with("\xFF\xD8")) return ReadJpeg(bytes, most, want);
    return Failure{"neither png nor jpeg"};
}

Result<Bitmap> PictureReader::Read(std::string_view bytes, size_t most) { return ReadAny(bytes, most, Want::Pixels); }
Result<Bitmap> PictureReader::Measure(std::string_view bytes, size_t most) { return ReadAny(bytes, most, Want::Size); }
