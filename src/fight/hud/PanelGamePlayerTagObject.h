// The portrait of a member of a team beside its health bar. Those who wait show their own health, and can be tapped to
// come in; whoever is in the ring stands on top. The fighter panel owns one for each place.
#pragma once

#include "engine/scene/Component.h"

class CharacterDetails;
class FightButtonHint;
class PanelGameAssistObject;
class Picture;
class ProgressBar;

class PanelGamePlayerTagObject : public Component
{
public:
    Ref<SceneObject> objScale;
    Ref<SceneObject> objHealth;
    Ref<ProgressBar> barHealth;
    Ref<Picture> textureCharacter;
    Ref<FightButtonHint> hint;
    Ref<SceneObject> objTogether; // whoever calls him now, strikes with him first
    Ref<PanelGameAssistObject> assist;

    /// For the member at that index of its team; active: in the ring.
    void EnableTag(int i, bool isLeft, float health, bool active, const CharacterDetails& details);
    void DisableTag();
    /// Slides out and in again at that place of the column, whose places are so far apart.
    void MoveTag(int newIndex, float offset, bool active, bool instant);

    int TagTeamIndex() const { return _TagTeamIndex; }
    int Spot() const { return _spot; } // its place in the column, from the beginning of its way there
    bool IsDefeated() const;
    void SetHealth(float health);

    void OnButton_Tag();
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void ShowWaiting(bool waits);
    void SetTappable(bool isTappable);
    void TakeTaps();
    Routine DelayedMoveTag(int newIndex, float offset, bool active, bool instant);

    int _TagTeamIndex = 0;
    int _spot = 0;
    bool _player = false; // on the left
    bool _isDark = false;
    bool m_isTappable = false;
};
