// Shows the signs of a wrestler's shows one after the other; while a free agent's contract works, the sign of free
// agents instead.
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
    Ref<SceneObject> objFreeAgentTimer; // shown if the wrestler has a free agent's contract, even while it rests

    void Describe(Fields& f) override;
    void Show(const CharacterDetails& details);
    void OnButton_Show();

private:
    void ShowType(eShowType type);
    Routine ToggleShow(std::vector<eShowType> shows);
};
