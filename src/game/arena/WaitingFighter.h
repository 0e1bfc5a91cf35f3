// A fighter who waits for the bell: stands in guard, and from time to time does more than that.
#pragma once

#include "engine/scene/SceneObject.h"

#include <memory>
#include <string>
#include <vector>

class AnimatorControl;
class CharacterDetails;
class CrowdMood;
class ObjectTemplate;

class WaitingFighter : public Component
{
public:
    std::shared_ptr<ObjectTemplate> looks;
    float secondsBetween = 6.0f; // gestures
    float secondsToFirst = 4.0f;
    Ref<CrowdMood> crowd; // cheers at gestures

    /// Those of some classes stand and move heavier than others.
    static bool IsHeavy(const CharacterDetails& who);
    /// In guard, and with the gestures of his kind.
    void StandAs(bool isHeavy);

    /// The next one, now.
    void Gesture();
    /// In place of the next gesture.
    void Show(const std::string& clip);
    /// On the spot: whoever calls this moves him.
    void Walk(bool isWalking);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnStarted() override;
    void OnFixedStep() override;

private:
    std::string m_idleClip;              // of content/animations
    std::vector<std::string> m_gestures; // played in turn
    Ref<AnimatorControl> m_control;
    float m_secondsToNext = 0.0f;
    int m_gesturesDone = 0;
    bool m_isWalking = false;
};
