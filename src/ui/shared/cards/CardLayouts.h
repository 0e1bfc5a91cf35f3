// The two other layouts that cards come in, of wrestlers as of managers.
#pragma once

#include "engine/base/Fields.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Sprite.h"
#include "ui/shared/cards/MenuCard.h"

/// Large, in lists: it also says that somebody is new, can rise, or stands in a team.
template <class Card> class ListCard : public Card
{
public:
    Ref<SceneObject> widgetUpgrade; // around the three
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
    void ResetBadges() { ShowBadges(false, false); }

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

/// Plain, before a fight: without his name where both teams stand side by side.
template <class Card> class FightCard : public Card
{
public:
    Ref<SceneObject> objInfoStats, objInfoSelect; // one of them shows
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
        constexpr Vec3 up{0.0f, 20.0f, 0.0f}; // into the place of the name
        constexpr int whole = 84;             // with a name; a lower one lies at the bottom too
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
