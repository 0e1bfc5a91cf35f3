// The signs of the shows that a wrestler belongs to, one after the other; in their place that of free agents, while a
// contract works.
#pragma once

#include "engine/scene/SceneObject.h"

#include <vector>

class CharacterDetails;
class Label;
class Sprite;
enum class eShowType : int;

class SquadShows : public Component
{
public:
    Ref<Sprite> spriteShow, spriteShowBkg;
    Ref<Label> labelShow;
    Ref<SceneObject> objFreeAgentTimer; // for whoever has such a contract, even while it rests

    void Describe(Fields& f) override;
    void Show(const CharacterDetails& details);
    void OnButton_Show();

private:
    void ShowType(eShowType type);
    Routine ToggleShow(std::vector<eShowType> shows);
};
