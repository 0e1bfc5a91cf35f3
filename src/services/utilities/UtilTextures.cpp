// The part of Util that reads and writes pictures.
#include "services/utilities/Util.h"

#include "engine/net/ThreadPool.h"
#include "engine/render/PictureReader.h"
#include "engine/render/PictureWriter.h"
#include "engine/render/Texture.h"
#include "services/logging/Debug.h"

std::shared_ptr<Texture> Util::LoadTextureFromFile(const std::string& filePath, bool highQuality, bool shouldCompress)
{
    if (!IsFileExist(filePath)) {
        Debug::Log("LoadTextureFromFile()->>Image does not exist for path: " + filePath);
        return nullptr;
    }
    std::shared_ptr<Texture> texture = GetTexture(ReadAllBytes(filePath).value_or(""), highQuality, shouldCompress);
    if (!texture) Debug::LogException("LoadTextureFromFile()->>no picture: " + filePath);
    return texture;
}

std::shared_ptr<Texture> Util::GetTexture(const Bytes& bytes, bool, bool shouldCompress)
{
    // The picture is read completely at once, since the caller must know whether it is damaged. Desktops have enough
    // memory, so pictures aren't compressed, and no quality is lost.
    const Result<Bitmap> bitmap = PictureReader::Read(bytes);
    std::shared_ptr<Texture> texture = bitmap ? Texture::Create(*bitmap) : nullptr;
    if (texture && shouldCompress && !CanCompress(*texture))
        Debug::LogFormat("GetTexture()->>Skipping Compress, dimensions {0}x{1} are not multiples of 4",
                         texture->Width(), texture->Height());
    return texture;
}

void Util::GetTexture_Asynchronous(Bytes bytes, std::function<void(std::shared_ptr<Texture>)> callback)
{
    auto read = [bytes = std::move(bytes)] { return PictureReader::Read(bytes, PictureReader::mostWebPixels); };
    ThreadPool::Run({}, std::move(read), [callback = std::move(callback)](const Result<Bitmap>& bitmap) {
        if (!bitmap) Debug::Log("GetTexture_Asynchronous()->>" + bitmap.Error());
        if (callback) callback(bitmap ? Texture::Create(*bitmap) : nullptr);
    });
}

void Util::SaveTextureInLocalStorage(const Texture& texture, const std::string& filePath)
{
    if (filePath.empty()) return Debug::Log("FileName is null");
    bool isPng = filePath.find(".png") != std::string::npos;
    WriteFile(filePath, isPng ? PictureWriter::ToPng(texture) : PictureWriter::ToJpeg(texture));
}

void Util::DestroyTexture(std::shared_ptr<Texture>& texture) { texture.reset(); }

bool Util::CanCompress(const Texture& texture)
{
    return texture.Width() > 0 && texture.Height() > 0 && texture.Width() % 4 == 0 && texture.Height() % 4 == 0;
}

TextureFormat Util::GetTextureFormat() { return TextureFormat::Rgba; }
