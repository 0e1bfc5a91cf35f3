// The numbers of both sides before a fight of one against one.
#pragma once

#include "engine/scene/SceneObject.h"

class CharacterDetails;
class EpisodeNode;
class SelectVersusInfo;

class PanelMenuSquadSelectVersusObject : public Component
{
public:
    Ref<SelectVersusInfo> infoPlayer, infoOpponent;
    Ref<SceneObject> buttonClasses; // explains which class beats which; one of the details

    void Describe(Fields& f) override;
    void EnableVersus(const CharacterDetails* player, const CharacterDetails* opponent, const EpisodeNode& node);
    void ShowDetails(bool areShown);
    void OnFrame() override;
    void OnButton_ClassAdvantage();

private:
    Routine DelayedToggleStat();

    float m_statTimer = 0.0f; // seconds until the next of the wrestlers' numbers is shown
};
