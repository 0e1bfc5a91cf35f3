#include "screens/story/PanelPopupRivalInfo.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/story/StoryModeProgressionData.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "screens/team/popups/PanelPopupRewards.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"
#include "ui/shared/effects/StarBurst.h"

LISTED_COMPONENT(PanelPopupRivalInfo);

void PanelPopupRivalInfo::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, objPlayer, objCharacter, labelPlace, gridButtons, buttonRewards, buttonCenter, buttonClose, vfxNew,
            &PanelPopupRivalInfo::OnButton_Rewards);
    SKIPPED(f, m_rival);
}

/// Returns the reward for beating the rival; null if there is none.
static const Reward* RewardOf(eCharacterNames rival)
{
    const auto story = StoryModeProgressionData::Current();
    const Reward* reward = story ? story->m_currentRivalData.GetReward(rival) : nullptr;
    return reward && !reward->m_ItemList.empty() ? reward : nullptr;
}

void PanelPopupRivalInfo::ShowPopup(const SquadInfo& rival, bool isNew)
{
    m_rival = rival.ID;
    objCharacter->InitSquad(rival.ID, rival.Rarity, false);
    objCharacter->EnableSquadInfo();
    // hidden, since the rival's rating grows with the player's until they fight each other
    objCharacter->labelRating->SetText("");
    const CharacterDetails* opponent = objCharacter->ShownCharacter();
    const auto own = PlayerData::Exists() && opponent
                         ? PlayerData::Current().GetTopCharactersByGender(opponent->m_IsMale, 1)
                         : PlayerData::OwnedCharacters();
    objPlayer->Object().SetActive(!own.empty());
    if (!own.empty()) objPlayer->EnableSquadInfo(*own.front()->m_character);
    if (const auto story = StoryModeProgressionData::Current())
        labelPlace->SetText(Texts::Format("k_STORY_RIVAL_PLACE", story->m_currentSeasonLength));
    objCharacter->Object().SetActive(!isNew);
    ShowButtons(!isNew);
}

void PanelPopupRivalInfo::ShowButtons(bool areThere)
{
    buttonRewards->SetActive(areThere && RewardOf(m_rival));
    buttonCenter->SetActive(areThere);
    buttonClose->SetActive(areThere);
    gridButtons->Reposition();
    restrictBackbutton = !areThere;
}

void PanelPopupRivalInfo::OnOpened()
{
    if (restrictBackbutton) StartRoutine(DelayedShowCharacter());
}

void PanelPopupRivalInfo::OnUncovered()
{
    objCharacter->Object().SetActive(true);
    ShowButtons(true);
}

Routine PanelPopupRivalInfo::DelayedShowCharacter()
{
    constexpr float before = 0.25f, grown = 1.25f, shrinks = 0.125f, after = 0.75f;
    co_await Seconds(before);
    vfxNew->Play();
    SceneObject& card = objCharacter->Object();
    const Vec3 scale = card.LocalScale();
    card.SetActive(true);
    card.SetLocalScale(scale * grown);
    TweenScale::Begin(card, shrinks, scale);
    co_await Seconds(after);
    ShowButtons(true);
}

void PanelPopupRivalInfo::OnButton_Close()
{
    if (!restrictBackbutton) PopUpBase::OnButton_Close();
}

void PanelPopupRivalInfo::ShowRewards(eCharacterNames rival)
{
    if (const Reward* reward = RewardOf(rival))
        Popups::Open<PanelPopupRewards>(Texts::Get("k_STORY_SEASON_RIVAL_REWARDS"), reward->m_ItemList);
}
