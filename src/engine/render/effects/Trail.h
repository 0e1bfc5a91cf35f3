// The way its object went within the last moments: behind fists, feet and things that fly.
#pragma once

#include "engine/render/effects/Line.h"

class Trail : public Line
{
public:
    float lifeSeconds = 0.25f;
    float shortestStep = 0.03f; // metres between two points
    bool isDrawing = true;      // off: what is there fades out
    float speed = 1.0f;         // how fast time passes for it

    void Describe(Fields& f) override;
    void OnLateFrame() override;
    void OnDeactivated() override;
    void AddTo(SceneView& view) override;
    void Clear();

private:
    float Strength() const override;

    std::vector<float> m_ages; // of each point; the newest comes first
};
