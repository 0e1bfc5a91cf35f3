// One bout of the cage tournament: the two wrestlers, the share of fights that players win with each, and what the
// player can do.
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
    Ref<Label> labelName1, labelName2; // the wrestlers' names, shown below their cards if nothing else stands there
    Ref<Label> labelWinRate1, labelWinRate2;
    Ref<SceneObject> objBacked1, objBacked2; // mark the wrestler as whom the player has chosen to fight
    Ref<SceneObject> objAsk;                 // asks the player to choose one of the wrestlers
    Ref<SceneObject> objFightButton, objRetryButton;
    Ref<Label> resultLabel;
    // how often the player has tried to win this fight, shown at the wrestler whom the player has chosen
    Ref<SceneObject> objFightAttemptsParent;
    std::array<Ref<Sprite>, VexholdProgressionData::attemptsPerNode> objFightAttempts;
    Ref<Sprite> spriteBack;
    // objPlaces holds both wrestlers' cards; objComing is shown while neither wrestler is known
    Ref<SceneObject> objPlaces, objComing;
    Ref<Label> labelRound;
    // three parts of a line that leads to the bout in which the winner fights next
    Ref<Sprite> lineOut, lineAlong, lineIn;

    std::function<void(eVexholdPlayerChoice)> OnChoose;
    std::function<void()> OnFight;

    void Describe(Fields& f) override;
    void OnCreated() override;
    /// Shows a bubble beside the wrestler's card for a moment. Its button opens the list of the wrestler's abilities.
    void OfferAbilities(eVexholdPlayerChoice who, const VexholdProgressionData::Superstar& superstar);
    void OnButton_Fight();
    /// Draws the lines to the next bout, whose place is given relative to this one.
    void CreateLines(Vec2 next);
    void Load(const VexholdProgressionData& cage, int node);
    /// Animates the mark that shows how the player's latest try to win the fight has ended.
    void StampAttempt(const VexholdProgressionData& cage, int node) const;

private:
    void LoadCard(const VexholdProgressionData& cage, int node, eVexholdPlayerChoice who);
    void LoadAttempts(const VexholdProgressionData& cage, int node);
};
