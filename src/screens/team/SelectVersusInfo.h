// What one side of the next fight brings: who he is, how much health he has left, and his numbers against this very
// opponent. Single fights also show what changes them: boosts, and enhancements of the node.
#pragma once

#include "engine/scene/SceneObject.h"
#include "items/kinds/eBoostID.h"

#include <optional>
#include <span>

class CharacterDetails;
class EpisodeNode;
class Grid;
class Label;
class PanelMenuSquadSelectVersusBonusObject;
class ProgressBar;
class Sprite;

class SelectVersusInfo : public Component
{
public:
    Ref<Label> labelName, labelHealth, labelPower;
    Ref<ProgressBar> barHealth;
    // Of single fights
    Ref<Sprite> spriteAdvantage, spriteClass;
    Ref<Label> labelRating;
    Ref<Label> labelClass; // what his class makes of it
    Ref<Grid> gridStars;
    Ref<SceneObject> objHero; // in the place of stars
    Ref<Sprite> spriteHero;
    Ref<SceneObject> widgetStat; // one number after the other
    Ref<Label> labelStatTitle, labelStat;
    Ref<Grid> gridStats; // a dot for each of them
    Ref<Grid> gridBonus; // null for one of a team
    Ref<PanelMenuSquadSelectVersusBonusObject> bonusHealth, bonusDamage, bonusXP, bonusClass, bonusSuper, bonusEnhance;

    void OnFrame() override;
    void Describe(Fields& f) override;
    /// Null for nobody.
    /// With so much of his health left; without it, as he comes into the next match.
    void SetInfo(const CharacterDetails* details, std::optional<float> healthFactor = {});
    void ToggleBadges(const CharacterDetails* details, bool isPlayer, const EpisodeNode& node);
    /// Of a person at another device.
    void ShowBoosts(std::span<const eBoostID> boosts);
    /// The next one, in a circle.
    void ShowNextStat();
    void OnButton_Abilities();
    void OnButton_Synergies();

private:
    void ShowClassAndStars();
    void ShowStat();
    void ShowGainOfClass();

    // Both belong to the screen's match
    const CharacterDetails* m_details = nullptr;
    const EpisodeNode* m_node = nullptr;
    bool m_isPlayer = true;
    int m_stat = 0;
};
