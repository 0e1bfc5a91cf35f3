// An animation of packaged pictures in a corner, over every screen, while the game loads.
// At rest: a start that takes long.
#pragma once

#include "services/platform/QVProgressBar_Circle.h"

#include <memory>
#include <vector>

class Picture;
class Texture;

class QVProgressBar : public Component
{
public:
    /// Shows the pictures 0.png, 1.png and so on, one after the other. The time is for one pass through all of them.
    static void ShowFrameProgressBar(ProgressBarPosition layoutPosition, int totalImagesNumber,
                                     int timeInSecToCompleteAnimation, int padding = 10);
    static void HideProgressBar();

    void Describe(Fields& f) override;
    void OnFrame() override;

private:
    static inline Ref<QVProgressBar> s_instance;

    Ref<Picture> picture;
    std::vector<std::shared_ptr<Texture>> m_images;
    ProgressBarPosition m_position = ProgressBarPosition::RIGHT_BOTTOM;
    float m_duration = 1.0f;
    float m_padding = 0.0f;
    float m_time = 0.0f;
};
