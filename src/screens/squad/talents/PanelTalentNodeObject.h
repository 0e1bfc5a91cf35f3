// One talent in the tree. A tap opens PanelPopupTalentProgression.
#pragma once

#include "engine/base/Color.h"
#include "engine/scene/SceneObject.h"
#include "screens/squad/talents/TalentPlace.h"

class Label;
class ProgressBar;
class Sprite;

class PanelTalentNodeObject : public Component
{
public:
    Ref<Sprite> bg, IconSprite;
    Ref<Label> NodeNameLabel, labelLevel;
    Ref<ProgressBar> progressBar;
    Ref<SceneObject> GoldBorderSprite;       // mastered
    Ref<SceneObject> SilverBorderGlowSprite; // can be learned
    Ref<SceneObject> objOverlay;             // another one of its tier was taken, or its tier is still closed
    Ref<SceneObject> NewTag;

    void Describe(Fields& f) override;
    void Show(const TalentPlace& place, Color category, bool isNew);
    void OnButton_Select();

private:
    TalentPlace m_place;
};
