// Asks whether a wrestler is to get an item that makes him better for good, and says what it does for him or why he
// can't take it. It changes nothing: whoever opens it hears of the player's yes, and gives it to him.
#pragma once

#include "items/ItemInfo.h"
#include "roster/teams/SquadInfo.h"
#include "ui/framework/popups/PopUpBase.h"

#include <functional>

class CharacterDetails;
class Label;
class PanelMenuItemObject;
struct MaterialUse;

class PanelPopupItemUse : public PopUpBase
{
public:
    using UseCallback = std::function<void(const ItemInfo&)>;

    Ref<Label> labelTitle, labelDesc;
    Ref<PanelMenuItemObject> objItem;
    Ref<SceneObject> tableExtra; // the damage of a skill
    Ref<Label> labelExtra1;      // now
    Ref<Label> labelExtra2;      // after one more
    Ref<Label> labelRequirement; // how many he has had, or how long it still works
    Ref<SceneObject> objValid, objInvalid;
    Ref<Label> labelInvalid, labelUseButton;

    void Describe(Fields& f) override;
    /// With how many of it the player could give him.
    void ShowPopup(const ItemInfo& info, const CharacterDetails& character, int count, UseCallback callback);
    void OnButton_UseItem();

protected:
    void OnOpened() override;
    void OnUncovered() override { OnOpened(); }

private:
    struct Terms
    {
        std::string requirement;
        const char* refusal = nullptr; // key of the text that says why he can't have it
        std::string bonusNow, bonusNext;
    };
    static Terms TermsOf(const ItemInfo& info, const CharacterDetails& character);
    static Terms TermsOfSkill(const CharacterDetails& character, const MaterialUse& use, float least, float best);
    static Terms TermsOfFreeAgent(const CharacterDetails& character);
    void ShowTerms(const Terms& terms);
    Routine FollowFreeAgent();

    ItemInfo _info;
    SquadInfo m_who;
    UseCallback _callback;
};
