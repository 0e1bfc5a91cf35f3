// Shows in a page's picture how a wrestler's special looks: the wrestler performs it on an opponent, again and again.
// Sits on the picture, and takes it over from a wrestler who only stands there.
#pragma once

#include "engine/anim/Poser.h"
#include "fight/presentation/DrawnPair.h"
#include "fight/presentation/LiveProps.h"
#include "fight/presentation/LiveStage.h"

#include <array>
#include <memory>
#include <vector>

class Card;
class CharacterDetails;
class LivingFace;

class LiveMove : public Component
{
public:
    void Show(const CharacterDetails& wrestler, const Card& card);

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    using Clips = std::array<std::shared_ptr<Clip>, 2>; // of the wrestler and of the opponent
    struct Actor
    {
        Ref<SceneObject> figure;
        Ref<LivingFace> face;
        std::shared_ptr<const Skeleton> skeleton;
        Poser poser;
    };
    void BringActor(size_t actor, const CharacterDetails& who);
    void Begin(size_t part);
    PlayedClip Played(size_t actor) const;
    void Pose();
    void PlaceCamera();

    LiveStage m_stage;
    std::array<Actor, 2> m_actors;
    std::vector<Clips> m_parts; // the special's clips, one after the other
    size_t m_part = 0;
    float m_seconds = 0.0f; // since the part began
    std::unique_ptr<DrawnPair> m_pair;
    LiveProps m_props; // of the first part
};
