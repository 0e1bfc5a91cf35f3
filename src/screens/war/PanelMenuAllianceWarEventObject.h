// A war on its card: how far it is, who meets whom, and what the player's alliance can do about it right now.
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
    Ref<SceneObject> objPhases;     // all that it goes through
    Ref<Label> labelStatus;         // what happens now
    Ref<CountdownLabel> labelTimer; // and for how long
    Ref<SceneObject> objAlliances;
    Ref<Picture> texturePlayerClan, textureOppClan;
    Ref<Label> labelPlayerClanName, labelOppClanName;
    Ref<SceneObject> objOppUnknown; // in the place of the rival's crest
    Ref<Label> labelDesc;           // until there is more to tell
    Ref<Label> labelScores;         // from the battle on, and the last war's until the next begins
    Ref<Label> labelRating, labelPrize;
    Ref<SceneObject> objProgress;
    Ref<ProgressBar> barProgress; // nodes that are defended, or captured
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

    std::shared_ptr<EventData> m_data; // null while the card is free
};
