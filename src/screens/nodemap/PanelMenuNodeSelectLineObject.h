// The line from a node of a map to the one before it: still open, taken, or closed.
#pragma once

#include "engine/scene/SceneObject.h"
#include "modes/story/eStatus.h"

class Sprite;

class PanelMenuNodeSelectLineObject : public Component
{
public:
    Ref<Sprite> spriteLine;         // the part that hasn't been taken yet
    Ref<Sprite> spriteLineComplete; // the part that has been taken
    Ref<Sprite> spriteLineLink;     // shows that one node influences another, without a way between them
    Ref<Sprite> textureArrowLink;   // points at the influenced node

    void Describe(Fields& f) override;
    /// Draws a way between two nodes, given their places on the map. This object lies at the place `start`.
    void EnableLine(Vec3 start, Vec3 target);
    /// Draws an arrow from a node to another one that it influences.
    void EnableLinkLine(Vec3 start, Vec3 target);
    void DisableLine() { Object().SetActive(false); }
    /// Sets the line's look according to the status of the nodes at its ends.
    void ToggleLine(eStatus parent, eStatus status);
    void SetStatus(eStatus status);
    /// Sets whether the line is part of a way that the player has finished before.
    void SetLineCompletePrevious(bool isComplete);
    /// Fills the line while the player moves along it.
    void Fill(float seconds);

private:
    int m_width = 0;
    int m_widthComplete = 0;
    eStatus m_status = eStatus::LOCKED;
    bool m_completePrevious = false;
};
