/*
 * Feeds the picture reader with JPEG and PNG data made on the spot: whole, above the size limit,
 * not a picture at all, and damaged at random. The random numbers have fixed seeds, so a failure
 * can be repeated.
 */
#include "engine/render/PictureReader.h"

#include "engine/render/PictureWriter.h"
#include "engine/render/Texture.h"

#include <gmock/gmock.h>
#include <random>
#include <turbojpeg.h>

using testing::HasSubstr;

/// Makes a progressive JPEG, like many pictures on the web.
static std::string Jpeg(int width, int height)
{
    std::mt19937 random(1);
    std::vector<unsigned char> pixels(static_cast<size_t>(width * height) * 3);
    for (unsigned char& part : pixels) part = static_cast<unsigned char>(random());
    // With a null pointer the library allocates the buffer itself, so the bytes are copied into
    // the string before tjFree releases them.
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    tjhandle encoder = tjInitCompress();
    tjCompress2(encoder, pixels.data(), width, 0, height, TJPF_RGB, &bytes, &size, TJSAMP_420, 60, TJFLAG_PROGRESSIVE);
    std::string jpeg(reinterpret_cast<char*>(bytes), size);
    tjFree(bytes);
    tjDestroy(encoder);
    return jpeg;
}

static std::string Png(int width, int height)
{
    return PictureWriter::ToPng(*Texture::Create(width, height, TextureFormat::Rgba));
}

TEST(PictureReader, ReadsBothKindsAndTakesNoMemoryForTooLargeOnes)
{
    for (const std::string& bytes : {Jpeg(40, 30), Png(40, 30)}) {
        Result<Bitmap> picture = PictureReader::Read(bytes);
        ASSERT_TRUE(picture) << picture.Error();
        EXPECT_EQ(picture->width, 40);
        EXPECT_EQ(picture->pixels.size(), 40u * 30u * 4u);
        // The limit counts pixels: 40 times 30 is 1200, one more than allowed.
        EXPECT_THAT(PictureReader::Read(bytes, 1199).Error(), HasSubstr("40x30 is too large"));
    }
    EXPECT_FALSE(PictureReader::Read("<html>Log in</html>"));
    EXPECT_FALSE(PictureReader::Read(""));
}

TEST(PictureReader, DamagedPicturesDoNoHarm)
{
    std::mt19937 random(2);
    for (const std::string& good : {Jpeg(33, 17), Png(33, 17)}) {
        for (int i = 0; i < 2000; ++i) {
            // Every fourth picture is also cut at a random length, possibly to nothing.
            std::string damaged = good.substr(0, i % 4 == 0 ? random() % good.size() : good.size());
            // The first three bytes stay, so the start of the signature survives and the damage
            // reaches the decoder.
            for (int byte = 0; byte < 3 && damaged.size() > 4; ++byte)
                damaged[3 + random() % (damaged.size() - 3)] = static_cast<char>(random());
            Result<Bitmap> picture = PictureReader::Read(damaged, 100'000);
            // Damage may change the stated size, but 100,000 pixels of four bytes bound the
            // result.
            EXPECT_TRUE(!picture || picture->pixels.size() <= 400'000);
        }
    }
}
