// A figure at one moment of a clip, placed as in a fight: the attacker at 0, the victim opposite.
#pragma once

#include "engine/anim/Poser.h"
#include "engine/data/Resources.h"
#include "engine/render/models/Model.h"
#include "fight/presentation/DrawnPair.h"
#include "fight/presentation/Holds.h"

struct PosedActor
{
    static constexpr float nearest = 1.2f; // metres between the fighters, as fights keep them apart

    std::shared_ptr<Clip> clip;
    std::string name;
    SceneObject& figure;
    std::shared_ptr<const Skeleton> skeleton;
    Poser poser;
    float place = 0.0f;
    bool isMirrored;
    float heft = 0.5f;

    PosedActor(const std::string& clipName, const std::string& standIn, float seconds, bool isVictim)
        : clip(Resources::Load<Clip>("animations/" + clipName)),
          name(standIn.empty() ? clip->touches->figure : standIn),
          figure(Resources::Load<Model>("characters/" + name)->Instantiate()), skeleton(Skeleton::Below(figure)),
          isMirrored(isVictim)
    {
        figure.SetPosition({!isVictim ? 0.0f : clip->touches ? clip->touches->apart : nearest, 0.0f, 0.0f});
        figure.SetRotation(FromEuler({0.0f, isVictim ? -90.0f : 90.0f, 0.0f}));
        poser.Bind(figure, skeleton);
        Show(seconds);
    }
    void Show(float seconds)
    {
        place = seconds / clip->Length();
        poser.Begin();
        poser.BlendIn({*clip, place, isMirrored}, 1.0f);
        poser.Write();
    }
    PlayedClip Played() const
    {
        return {.figure = figure,
                .clip = *clip,
                .place = place,
                .isMirrored = isMirrored,
                .hipHeight = skeleton->HipHeight(),
                .heft = heft};
    }
};

inline void Touch(const PosedActor& attacker, const PosedActor& victim)
{
    constexpr float longEnough = 1.0f; // seconds after which every movement is over
    HeadRoom room;
    KeepInTouch(attacker.Played(), victim.Played(), room, longEnough);
}

/// Draws the two in their clips, picture by picture, until so many seconds have passed.
inline void PlayTogether(DrawnPair& pair, PosedActor& attacker, PosedActor& victim, float until)
{
    constexpr float frame = 1.0f / 60.0f;
    for (float seconds = 0.0f; seconds < until; seconds += frame) {
        attacker.Show(seconds);
        victim.Show(seconds);
        pair.Bend({attacker.Played(), victim.Played()}, {}, frame);
    }
}
