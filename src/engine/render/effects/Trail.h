// Shows the path of its object during the last moments: behind fists, feet and flying things.
#pragma once

#include "engine/render/effects/Line.h"

class Trail : public Line
{
public:
    float lifeSeconds = 0.25f;
    float shortestStep = 0.03f; // distance between two points of the trail, in metres
    bool isDrawing = true;      // whether the trail follows the object; if not, the existing trail fades out
    float speed = 1.0f;         // how quickly the trail's points grow old; 2: twice as quickly as usual

    void Describe(Fields& f) override;
    void OnLateFrame() override;
    void OnDeactivated() override;
    void AddTo(SceneView& view) override;
    void Clear();

private:
    float Strength() const override;

    std::vector<float> m_ages; // age of each point; the newest comes first
};
