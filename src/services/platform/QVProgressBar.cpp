/*
 * Plays a looping series of pictures in a corner of the screen. ShowFrameProgressBar reads the
 * pictures and makes the component from its template, then OnFrame picks the picture for the
 * elapsed time and places it. Hiding destroys the object, so the next call to show it reads the
 * pictures again.
 */
#include "services/platform/QVProgressBar.h"

#include "engine/base/Fields.h"
#include "engine/render/Texture.h"
#include "engine/scene/Time.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Picture.h"
#include "services/logging/Debug.h"
#include "services/platform/android/AndroidUtil.h"
#include "services/utilities/Util.h"

#include <algorithm>
#include <cmath>

void QVProgressBar::Describe(Fields& f)
{
    MEMBERS(f, picture);
    SKIPPED(f, m_images, m_position, m_duration, m_padding, m_time);
}

static std::vector<std::shared_ptr<Texture>> ReadImages(int count)
{
    std::vector<std::shared_ptr<Texture>> images;
    for (int i = 0; i < count; ++i) {
        const std::string path = "QuovaneGamesPlugins/ProgressBar/" + std::to_string(i) + ".png";
        const auto bytes = AndroidUtil::ReadFileBytesFromAndroidAssetFolder(path);
        // A picture that is missing or can't be read is left out; the others move up and share the
        // full time.
        if (auto image = bytes ? Util::GetTexture(*bytes, true, false) : nullptr) images.push_back(std::move(image));
    }
    return images;
}

void QVProgressBar::ShowFrameProgressBar(ProgressBarPosition layoutPosition, int totalImagesNumber,
                                         int timeInSecToCompleteAnimation, int padding)
{
    // While the bar is shown, the number of pictures is ignored, and only position, time and
    // padding change.
    if (!s_instance) {
        auto images = ReadImages(totalImagesNumber);
        if (images.empty())
            return Debug::LogFormat("There are no pictures for a progress bar of {0}", totalImagesNumber);
        s_instance = Templates::Make<QVProgressBar>("Native/QVProgressBar", UiRoot::Get().Object());
        s_instance->m_images = std::move(images);
    }
    s_instance->m_position = layoutPosition;
    // At least one second, since OnFrame divides by the duration.
    s_instance->m_duration = static_cast<float>(std::max(timeInSecToCompleteAnimation, 1));
    s_instance->m_padding = static_cast<float>(padding);
    s_instance->OnFrame();
}

void QVProgressBar::HideProgressBar()
{
    if (s_instance) s_instance->Object().DestroyNow();
}

void QVProgressBar::OnFrame()
{
    // Without pictures, as when the component wasn't made by ShowFrameProgressBar, size() - 1
    // below would wrap around.
    if (m_images.empty()) return;
    m_time = std::fmod(m_time + Time::UnscaledDelta(), m_duration);
    const auto count = static_cast<float>(m_images.size());
    // With 8 pictures and 2 seconds, a time of 0.6 gives 0.6 / 2 * 8 = 2.4, so picture 2 is shown.
    // The limit in the next line catches a quotient that is rounded up to the number of pictures.
    const auto index = static_cast<size_t>(m_time / m_duration * count);
    picture->SetTexture(m_images[std::min(index, m_images.size() - 1)]);
    picture->Object().SetLocalPosition(PlaceInCorner(*picture, m_position, m_padding));
}
