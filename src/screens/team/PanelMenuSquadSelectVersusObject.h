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

    void Describe(Fields& f) override;
    void EnableVersus(const CharacterDetails* player, const CharacterDetails* opponent, const EpisodeNode& node);
    void OnFrame() override;
    void OnButton_ClassAdvantage();

private:
    Routine DelayedToggleStat();

    float m_statTimer = 0.0f; // seconds until the next of the wrestlers' numbers is shown
};
