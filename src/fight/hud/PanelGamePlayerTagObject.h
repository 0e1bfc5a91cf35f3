// The portrait of a team's member beside its health bar. Waiting members show their health, and come in when they are
// tapped; the member in the ring is at the top. The fighter panel owns one for each place.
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
    Ref<SceneObject> objTogether; // shown while a called partner would first strike together with the fighter
    Ref<PanelGameAssistObject> assist;

    /// Shows the member with that index of its team. `active`: in the ring.
    void EnableTag(int i, bool isLeft, float health, bool active, const CharacterDetails& details);
    void DisableTag();
    /// Slides out, and in again at that place of the column. `offset` is the distance between two places.
    void MoveTag(int newIndex, float offset, bool active, bool instant);

    int TagTeamIndex() const { return _TagTeamIndex; }
    // the portrait's place in the column, counted from the top; while the portrait moves, its new place
    int Spot() const { return _spot; }
    bool IsDefeated() const;
    void SetHealth(float health);

    void OnButton_Tag();
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void ShowWaiting(bool waits);
    void SetTappable(bool isTappable);
    void UpdateTapArea();
    Routine DelayedMoveTag(int newIndex, float offset, bool active, bool instant);

    int _TagTeamIndex = 0;
    int _spot = 0;
    bool _player = false; // whether the portrait is on the left
    bool _isDark = false;
    bool m_isTappable = false;
};
