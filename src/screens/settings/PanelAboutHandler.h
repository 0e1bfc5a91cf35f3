// Pictures of the game that take turns, with a dot for each. A tap on a dot shows its picture; a tap on the picture
// shows the next one.
#pragma once

#include "engine/scene/Component.h"

#include <vector>

class PanelMenuSettingMultipleToggleObject;
class Picture;

class PanelAboutHandler : public Component
{
public:
    Ref<Picture> picture;
    Ref<PanelMenuSettingMultipleToggleObject> markerGrid; // the dots
    std::vector<std::string> textures;
    float autoImageScrollTime = 2.0f; // seconds for which each picture stays
    float imageFadeTime = 0.2f;       // seconds for a change of pictures

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnFrame() override;
    void OnImageButtonClick();
    void OnButtonClick(int index);

private:
    void Show();

    int currIndex = 0;
    float m_untilNext = 0.0f; // seconds until the next picture
};
