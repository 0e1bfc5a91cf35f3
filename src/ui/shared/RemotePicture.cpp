#include "ui/shared/RemotePicture.h"

#include "engine/ui/widgets/Picture.h"
#include "services/images/QVImageUtil.h"
#include "services/utilities/ServiceSettings.h"

#include <map>

/// The address from which each widget is waiting for a picture, by the widget's serial number. If a picture from
/// another address arrives later, it is ignored.
static auto& wanted = *new std::map<uint32_t, std::string>;

/// The pictures that are visible somewhere, by their addresses. A list that is filled again uses them at once, so that
/// it doesn't flicker.
static auto& known = *new std::map<std::string, std::weak_ptr<Texture>>;

static void Put(Picture& where, std::shared_ptr<Texture> texture, const std::function<void()>& onShown)
{
    where.SetTexture(std::move(texture));
    where.SetEnabled(true);
    if (onShown) onShown();
}

void RemotePicture::Show(Picture& where, const std::string& url, std::function<void()> onShown)
{
    const Ref<Picture> picture = &where;
    wanted.erase(picture.Serial());
    if (ServiceSettings::PictureUrl(url) != url || url.empty()) return;
    if (std::shared_ptr<Texture> texture = known[url].lock()) return Put(where, std::move(texture), onShown);
    wanted[picture.Serial()] = url;
    QVImageUtil::LoadFromUrl(url, [picture, url, onShown = std::move(onShown)](std::shared_ptr<Texture> texture) {
        const auto wish = wanted.find(picture.Serial());
        if (wish == wanted.end() || wish->second != url) return;
        wanted.erase(wish);
        if (!picture || !texture) return;
        known[url] = texture;
        Put(*picture, std::move(texture), onShown);
    });
}
