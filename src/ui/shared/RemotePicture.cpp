#include "ui/shared/RemotePicture.h"

#include "engine/net/WebAddress.h"
#include "engine/ui/widgets/Picture.h"
#include "services/images/QVImageUtil.h"

#include <map>

/// What each picture waits for, by its serial number. It may have come to show something else before that arrives.
static auto& wanted = *new std::map<uint32_t, std::string>;

void RemotePicture::Show(Picture& where, const std::string& url)
{
    const Ref<Picture> picture = &where;
    wanted.erase(picture.Serial());
    if (WebAddress::OnlySafe(url).empty()) return;
    wanted[picture.Serial()] = url;
    QVImageUtil::LoadFromUrl(url, [picture, url](std::shared_ptr<Texture> texture) {
        const auto wish = wanted.find(picture.Serial());
        if (wish == wanted.end() || wish->second != url) return;
        wanted.erase(wish);
        if (!picture || !texture) return;
        picture->SetTexture(std::move(texture));
        picture->SetEnabled(true);
    });
}
