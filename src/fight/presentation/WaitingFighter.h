// A fighter who waits for the bell, or stands in a menu: in guard, with a gesture from time to time.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "items/kinds/eCharacterColors.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

class AnimatorControl;
class ObjectTemplate;

class WaitingFighter : public Component
{
public:
    std::shared_ptr<ObjectTemplate> looks;
    float secondsBetween = 6.0f; // seconds between two gestures
    float secondsToFirst = 4.0f;
    float guardStart = 0.0f; // position in the guard's clip at which the fighter begins, from 0 to 1
    std::string stance;      // the clip in which the fighter waits; empty: the guard of the class
    bool isMirrored = false; // whether the clips are mirrored, even if the fighter faces to the right
    Event<> onGesture;       // raised when a gesture or another clip begins

    /// Whether this class of fighters moves heavily.
    static bool IsHeavy(eCharacterColors kind);
    /// Takes the guard of this class of fighters, and makes the gestures of this class.
    void StandAs(eCharacterColors kind);
    /// Celebrates with this clip from now on, in place of the boldest gesture.
    void CelebrateWith(const std::string& clip);
    /// Stands there beaten, without any gesture. Call it before the object becomes active.
    void StandBeaten() { m_isBeaten = true; }

    /// Makes these gestures, one after another, instead of those of the class.
    void Use(std::vector<std::string> gestures) { m_gestures = std::move(gestures); }
    /// Makes the next gesture now.
    void Gesture();
    /// Plays this clip instead of the next gesture.
    void Show(const std::string& clip);
    /// Walks on the spot; the caller must move the object.
    void Walk(bool isWalking);
    /// Repeats this clip until the next call, after the present gesture. An empty name lets the fighter wait again.
    void Repeat(const std::string& clip, float pace = 1.0f);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnStarted() override;
    void OnFixedStep() override;

private:
    eCharacterColors m_kind = eCharacterColors::BRAWLER;
    std::vector<std::string> m_gestures; // names of the gestures, which are played in turn
    Ref<AnimatorControl> m_control;
    float m_secondsToNext = 0.0f;
    int m_gesturesDone = 0;
    std::string m_repeated; // the clip that is played instead of the one for waiting; empty: none
    bool m_isBeaten = false;
};
