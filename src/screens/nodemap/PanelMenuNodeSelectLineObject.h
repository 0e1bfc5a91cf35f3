// The way from one node of a map to the one before it: still open, taken, or closed.
#pragma once

#include "engine/scene/SceneObject.h"
#include "modes/story/eStatus.h"

class Sprite;

class PanelMenuNodeSelectLineObject : public Component
{
public:
    Ref<Sprite> spriteLine;         // not taken yet
    Ref<Sprite> spriteLineComplete; // taken
    Ref<Sprite> spriteLineLink;     // no way, but an influence
    Ref<Sprite> textureArrowLink;   // on the node that changes

    void Describe(Fields& f) override;
    /// Between both nodes' places, as seen from the first.
    void EnableLine(Vec3 start, Vec3 target);
    /// From a node to one that changes with it.
    void EnableLinkLine(Vec3 start, Vec3 target);
    void DisableLine() { Object().SetActive(false); }
    /// As both ends have it.
    void ToggleLine(eStatus parent, eStatus status);
    void SetStatus(eStatus status);
    /// The line lies on a way that has been taken to its end before.
    void SetLineCompletePrevious(bool isComplete);
    /// Somebody goes along it.
    void Fill(float seconds);

private:
    int m_width = 0;
    int m_widthComplete = 0;
    eStatus m_status = eStatus::LOCKED;
    bool m_completePrevious = false;
};
