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
    Ref<SceneObject> GoldBorderSprite;       // shown if the player has all levels
    Ref<SceneObject> SilverBorderGlowSprite; // shown if the player can learn the talent
    // shown if the player has taken another talent of the tier, or can't reach the tier yet
    Ref<SceneObject> objOverlay;
    Ref<SceneObject> NewTag;

    void Describe(Fields& f) override;
    void Show(const TalentPlace& place, Color category, bool isNew);
    void OnButton_Select();

private:
    TalentPlace m_place;
};
