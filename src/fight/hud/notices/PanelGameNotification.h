// The short notices of a fight: the current move, successes, hits in a row, and damage. The fight raises the events;
// steps that run again after a rewind show nothing twice.
#pragma once

#include "determinism/run/ShownInSteps.h"
#include "engine/base/Color.h"
#include "engine/scene/ForPicture.h"
#include "fight/events/NoticeEvents.h"
#include "ui/framework/PanelBase.h"

#include <array>

class Label;
class PanelGameNotificationAbilities;
class PanelGameNotificationBanner;

class PanelGameNotification : public PanelBase, public NoticeEvents
{
public:
    static constexpr int INIT_LABELS = 4; // number of labels for damage on each side

    Ref<SceneObject> objLeft;
    Ref<SceneObject> objRight;
    Ref<PanelGameNotificationBanner> objComboPlayer;
    Ref<PanelGameNotificationBanner> objActionPlayer;
    Ref<PanelGameNotificationBanner> objMovePlayer;
    Ref<PanelGameNotificationBanner> objTalentActionPlayer;
    Ref<PanelGameNotificationBanner> objComboOpponent;
    Ref<PanelGameNotificationBanner> objActionOpponent;
    Ref<PanelGameNotificationBanner> objMoveOpponent;
    Ref<PanelGameNotificationBanner> objSuper; // the name of a super that begins, and what the referee calls
    Ref<PanelGameNotificationAbilities> objAbilityPlayer;
    Ref<PanelGameNotificationAbilities> objAbilityOpponent;
    Ref<SceneObject> objCriticalFlash; // flashes at the edges of the picture
    Ref<SceneObject> objDamagePlayer;
    Ref<SceneObject> objDamageOpponent;
    Ref<Label> animatedLabelText;
    Ref<Label> labelPinCount;  // the referee's count, for both sides
    Color colorSignatureMatch; // the ground of the player's hits in a row where the first signature wins
    Color colorDamagePositive;
    Color colorDamageNegative;
    Color colorDamageCritical;
    Color comboFirst; // colour for two hits in a row
    Color comboLast;  // colour for the highest number of hits
    int maxGradientHitCount = 10;

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;

private:
    /// Numbers of damage that float upwards above a fighter, one after the other, each on its own label.
    struct Numbers
    {
        Ref<SceneObject> group; // begins above the fighter's head
        float height = 0.0f;    // the fixed height, when the group doesn't follow the fighter
        std::vector<Ref<Label>> labels;
        size_t next = 0;
        bool isNew = false; // whether no picture has shown the last number yet
    };
    static Numbers MakeNumbers(SceneObject& group);
    static float PlaceBesideOthers(const Numbers& numbers);
    static float WithinPicture(const Label& number, float x);
    float HighestPlace(const Label& number, float x) const;
    void FitWindow();

    void OnUpdateAction(int num, const std::string& name, float time, std::string_view);
    void OnUpdateMove(int num, const std::string& name, float time);
    void ShowSuper(int num, const std::string& name);
    void OnUpdateTalentAction(const std::string& name, float time);
    void OnUpdateAbility(int player, eCharacterNames id, Ptr<AbilityBase> ability, float time);
    void OnRemoveAbility(int player, eAbilityCategoryType category);
    void OnUpdateCombo(int player, int opponent);
    using Combos = std::array<int, 2>; // hits in a row of player 1 and player 2
    void ShowCombos();
    void ShowCombo(PanelGameNotificationBanner& banner, int count, float seconds);
    void OnUpdateDamage(int player, int damage, HitMark mark, bool tally);
    void PlaceNumbers();
    void TextFollowCharacter(const Numbers& numbers, const Label& number, bool isPlayer);
    void ShowPinCount(int count);
    void ShowCall(const std::string& text, Color, float, float seconds);
    void OnUpdateAnimatedText(Vec3 from, const std::string& text, float time);
    Routine FlyToMiddle(float time);
    void OnUpdateReset();
    std::vector<PanelGameNotificationBanner*> Banners() const;

    std::string m_super;              // the name of the last super, which is told only once
    std::array<Numbers, 2> m_numbers; // the rising numbers for damage to player 1 and player 2
    ShownInSteps<Combos> m_combos{[this] { ShowCombos(); }};
    ForPicture m_picture;
};
