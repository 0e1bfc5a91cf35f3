// The card of a war: its phase, both alliances, and what the player's alliance can do now.
#pragma once

#include "engine/scene/SceneObject.h"

class AllianceWarManager;
class CountdownLabel;
class EventData;
class Label;
class Picture;
class ProgressBar;
enum class eAllianceWarStates : int;

class PanelMenuAllianceWarEventObject : public Component
{
public:
    Ref<Picture> textureBkg;
    Ref<Label> labelName;
    Ref<SceneObject> objPhases;     // all phases of the war
    Ref<Label> labelStatus;         // text about what is happening now
    Ref<CountdownLabel> labelTimer; // how long the present phase lasts
    Ref<SceneObject> objAlliances;
    Ref<Picture> texturePlayerClan, textureOppClan;
    Ref<Label> labelPlayerClanName, labelOppClanName;
    Ref<SceneObject> objOppUnknown; // shown in place of the rival's crest until there is a rival
    Ref<Label> labelDesc;           // describes the war; shown until there is something more important to tell
    // both sides' points, shown from the battle on; afterwards those of the last war, until the next one begins
    Ref<Label> labelScores;
    Ref<Label> labelRating, labelPrize;
    Ref<SceneObject> objProgress;
    // before the battle, the share of own nodes with a defender; in the battle, the share of captured ones
    Ref<ProgressBar> barProgress;
    Ref<Label> labelProgress;
    Ref<SceneObject> buttonEnlist, buttonDelist, buttonEnter, buttonRewards;
    Ref<Label> labelEnter;

    void Describe(Fields& f) override;
    void EnableWarObject(const std::shared_ptr<EventData>& war);
    void DisableWarObject();

    void OnButton_Enter();
    void OnButton_EnlistDelist();
    void OnButton_Rewards();

private:
    void LoadPhase(eAllianceWarStates phase);
    void LoadAlliances(const AllianceWarManager& manager);
    void LoadProgress(const AllianceWarManager& manager, eAllianceWarStates phase);
    void LoadScores(const AllianceWarManager& manager, eAllianceWarStates phase);
    void LoadRating(const AllianceWarManager& manager);
    void SetButtons(const AllianceWarManager& manager, eAllianceWarStates phase);

    std::shared_ptr<EventData> m_data; // the war on this card; null while the card isn't used
};
