// Two further layouts for the cards of wrestlers and managers.
#pragma once

#include "engine/base/Fields.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Sprite.h"
#include "ui/shared/cards/MenuCard.h"

/// A large card for lists. It also shows whether the wrestler or manager is new, can be improved, or belongs to a team.
template <class Card> class ListCard : public Card
{
public:
    // contains three signs, of which one is visible: the wrestler or manager can be improved now, not yet, or not any
    // more
    Ref<SceneObject> widgetUpgrade;
    Ref<SceneObject> objUpgradeMaxed, objUpgradeAvailable, objUpgradeUnavailable;
    Ref<SceneObject> widgetDefense, widgetRivals;
    Ref<SceneObject> widgetNewBadge;

    void Describe(Fields& f) override
    {
        Card::Describe(f);
        MEMBERS(f, widgetUpgrade, objUpgradeMaxed, objUpgradeAvailable, objUpgradeUnavailable, widgetDefense,
                widgetRivals, widgetNewBadge);
    }
    bool SquadLarge() const override { return true; }
    void ResetBadges() { ShowBadges(false, false); } // At rest: nothing calls this yet

protected:
    void ShowBadges(bool isInDefense, bool isRival)
    {
        widgetDefense->SetActive(isInDefense);
        widgetRivals->SetActive(isRival);
    }
    void ShowUpgrade(bool isMaxed, bool isAvailable, bool isUnavailable)
    {
        objUpgradeMaxed->SetActive(isMaxed);
        objUpgradeAvailable->SetActive(isAvailable);
        objUpgradeUnavailable->SetActive(isUnavailable && !isAvailable);
        widgetUpgrade->SetActive(isMaxed || isAvailable || isUnavailable);
    }
};

/// A wrestler's simple card before a fight. It doesn't show the wrestler's name if both teams stand side by side.
template <class Card> class FightCard : public Card
{
public:
    // objInfoSelect is shown in the state SELECT, objInfoStats in all others
    Ref<SceneObject> objInfoStats, objInfoSelect;
    Ref<SceneObject> objInfoRatingType;

    void Describe(Fields& f) override
    {
        Card::Describe(f);
        MEMBERS(f, objInfoStats, objInfoSelect, objInfoRatingType);
    }

protected:
    bool IsTag() const { return this->State() == eSquadState::INFO_TAG; }
    void FitPlate(int height)
    {
        constexpr Vec3 up{0.0f, 20.0f, 0.0f}; // moves the rating up to where the name would be
        // height of the card's plate if it shows a name, in units; a plate without a name is less high, and is moved
        // down so that its lower edge stays at the same height
        constexpr int whole = 84;
        const eSquadState state = this->State();
        this->labelName->SetEnabled(!IsTag());
        this->spriteInfoBkg->SetHeight(height);
        this->widgetInfo->SetLocalPosition({0.0f, static_cast<float>(height - whole), 0.0f});
        objInfoRatingType->SetLocalPosition(IsTag() ? up : Vec3(0.0f));
        if (state == eSquadState::PROGRESS || state == eSquadState::HIDDEN) return;
        objInfoStats->SetActive(state != eSquadState::SELECT);
        objInfoSelect->SetActive(state == eSquadState::SELECT);
    }
};
