#include "ui/shared/RemotePicture.h"

#include "engine/base/Bind.h"
#include "engine/net/WebAddress.h"
#include "engine/ui/widgets/Picture.h"
#include "services/images/QVImageUtil.h"

void RemotePicture::Show(Picture& where, const std::string& url)
{
    if (WebAddress::OnlySafe(url).empty()) return;
    QVImageUtil::LoadFromUrl(url, Bind(&where, [&where](std::shared_ptr<Texture> picture) {
                                 if (picture) where.SetTexture(std::move(picture));
                             }));
}
