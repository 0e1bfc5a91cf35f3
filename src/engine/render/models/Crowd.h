// Hundreds of spectators that sway, cheer and take pictures: a few meshes, each drawn at many positions in one call.
#pragma once

#include "engine/render/Drawable.h"

#include <random>
#include <string_view>

class Model;

struct Spectator
{
    Vec3 position{0.0f};
    float turn = 0.0f; // how far the spectator is turned about y, in degrees
    int kind = 0;      // index of the model's node for this spectator
    void Describe(Fields& f);
};

class Crowd : public Drawable
{
public:
    std::shared_ptr<Model> model;
    std::vector<Spectator> spectators;
    float excitement = 0.15f;      // from 0, seated and swaying a little, to 1, jumping
    float flashesPerSecond = 2.0f; // how often the spectators' cameras flash

    /// Lets so many spectators take a picture within half a second.
    void TakePictures(int count);

    void Describe(Fields& f) override;
    void OnFrame() override;
    void AddTo(SceneView& view) override;
    bool IsSolid() const override { return true; }

    /// Loads the model with the kinds of spectators, and their places from a .json file. Paths have no ending.
    [[nodiscard]] bool Load(std::string_view people, std::string_view places);

private:
    struct Flash
    {
        Vec3 position;
        float secondsLeft; // until the flash is over; more than a flash lasts if it is still to come
    };
    void TakePicture(float delay);
    void AddFlashes(SceneView& view) const;

    std::vector<std::vector<MeshInstance>> m_seen; // visible spectators by kind, for the camera that is drawing
    std::vector<Flash> m_flashes;
    float m_nextFlash = 0.0f;
    std::minstd_rand m_random;
};
