// One bout of the cage tournament: the two who meet, for whom of them more fights are won, and what the player can do.
#pragma once

#include "engine/scene/SceneObject.h"
#include "modes/versus/VexholdProgressionData.h"

class Label;
class PanelMenuSquadObject;
class Sprite;

class PanelMenuVexholdObject : public Component
{
public:
    Ref<PanelMenuSquadObject> Character_1, Character_2;
    Ref<Label> labelName1, labelName2; // where nothing else stands below the cards
    Ref<Label> labelWinRate1, labelWinRate2;
    Ref<SceneObject> objBacked1, objBacked2; // on whom he has backed
    Ref<SceneObject> objFightButton, objRetryButton;
    Ref<Label> resultLabel;
    Ref<SceneObject> objFightAttemptsParent; // at the one whom he has backed
    std::array<Ref<Sprite>, VexholdProgressionData::attemptsPerNode> objFightAttempts;
    Ref<Sprite> spriteBack;
    Ref<Sprite> lineOut, lineAlong, lineIn; // to the bout that the winner goes on to

    std::function<void(eVexholdPlayerChoice)> OnChoose;
    std::function<void()> OnFight;

    void Describe(Fields& f) override;
    void OnCreated() override;
    /// Beside his card, for a moment.
    void OfferAbilities(eVexholdPlayerChoice who, const VexholdProgressionData::Superstar& superstar);
    void OnButton_Fight();
    /// To where that bout is, as seen from here.
    void CreateLines(Vec2 next);
    void Load(const VexholdProgressionData& cage, int node);
    /// On the try that he has just won or lost.
    void StampAttempt(const VexholdProgressionData& cage, int node) const;

private:
    void LoadCard(const VexholdProgressionData& cage, int node, eVexholdPlayerChoice who);
    void CloseUp(bool isKnown);
    void LoadAttempts(const VexholdProgressionData& cage, int node);
};
