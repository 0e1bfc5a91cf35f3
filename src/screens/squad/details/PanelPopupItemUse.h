// Asks whether to give a wrestler an item that improves the wrestler for good. Says what the item does, or why it can't
// be used here. The popup itself changes nothing: it calls the opener if the player agrees.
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
    Ref<SceneObject> tableExtra; // the damage of a skill before and after one more item
    Ref<Label> labelExtra1;      // the damage that the skill adds now
    Ref<Label> labelExtra2;      // the damage that the skill would add after one more item
    Ref<Label> labelRequirement; // how many items the wrestler has had, or how long the contract still works
    Ref<SceneObject> objValid, objInvalid;
    Ref<Label> labelInvalid, labelUseButton;

    void Describe(Fields& f) override;
    /// Opens the popup. `count`: how many of the item the player could give to the wrestler.
    void ShowPopup(const ItemInfo& info, const CharacterDetails& character, int count, UseCallback callback);
    void OnButton_UseItem();

protected:
    void OnOpened() override;
    void OnUncovered() override { OnOpened(); }

private:
    struct Terms
    {
        std::string requirement;
        // key of the text that says why the wrestler can't have the item; null if the item can be used
        const char* refusal = nullptr;
        std::string bonusNow, bonusNext;
    };
    static Terms TermsOf(const ItemInfo& info, const CharacterDetails& character);
    static Terms TermsOfSkill(const CharacterDetails& character, const MaterialUse& use, float least, float best);
    static Terms TermsOfFreeAgent(const CharacterDetails& character);
    void ShowTerms(const Terms& terms);
    Routine UpdateFreeAgent();

    ItemInfo _info;
    SquadInfo m_who;
    UseCallback _callback;
};
