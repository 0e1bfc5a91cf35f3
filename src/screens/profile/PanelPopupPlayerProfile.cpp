#include "screens/profile/PanelPopupPlayerProfile.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "items/tables/Collectables.h"
#include "modes/quests/QuestCallbackManager.h"
#include "online/AsyncGameManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/PlayerProfileData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "screens/profile/PanelPopUpTitleSystem.h"
#include "screens/profile/PanelPopupLogin.h"
#include "screens/profile/PanelPopupProfileIconSelect.h"
#include "ui/framework/Popups.h"
#include "ui/shared/ProfilePicture.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelPopupPlayerProfile);

void PanelPopupPlayerProfile::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, texturePicture, labelPlayerNameAndAllianceTag, labelPlayerLevel, spriteTitle, labelCurrTitle,
            gridTopCharacters, labelTotalZaruveroze, labelTotalSuperstarBaseRating);
    MEMBERS(f, &PanelPopupPlayerProfile::OnButton_Name, &PanelPopupPlayerProfile::OnButton_Picture,
            &PanelPopupPlayerProfile::OnButton_Titles);
    SKIPPED(f, m_listening);
}

void PanelPopupPlayerProfile::ShowPopup()
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    m_listening.Add(PlayerSaveData::OnProfileChanged, this, &PanelPopupPlayerProfile::ShowPlayer);
    m_listening.Add(AsyncGameManager::OnAsyncUserName, this, [this](const std::string&) { ShowPlayer(); });
    ShowPlayer();
    ShowTopCharacters();
    QuestCallbackManager::VisitSection(eQuestVisitSectionType::PLAYER_PROFILE);
}

void PanelPopupPlayerProfile::ShowPlayer()
{
    PlayerProfileData profile;
    profile.UpdateMyProfileData();
    const Title* title = profile.GetActiveTitle();
    texturePicture->SetTexture(ProfilePicture::Of(PlayerData::Current()));
    labelPlayerNameAndAllianceTag->SetText(AsyncGameManager::GetUserName());
    labelPlayerLevel->SetText(Texts::Format("k_PLAYER_LEVEL", profile.PlayerLevel));
    spriteTitle->SetSpriteName(title ? title->GetTitleIcon() : "TitleCommon");
    spriteTitle->SetAlpha(title ? 1.0f : 0.35f);
    labelCurrTitle->SetText(title ? title->GetName() : Texts::Get("k_NO_TITLE_ACTIVE"));
    labelCurrTitle->SetColor(title ? title->GetColor() : Color());
    labelTotalZaruveroze->SetText(Text::Format("{0:n0}", profile.TotalNumberOfHeroes));
    labelTotalSuperstarBaseRating->SetText(Text::Format("{0:n0}", profile.TotalBaseHeroRating));
}

void PanelPopupPlayerProfile::ShowTopCharacters()
{
    PlayerData::OwnedCharacters best = PlayerData::Current().GetTopCharacters(PlayerProfileData::NUM_TOP_CHARACTERS);
    auto cards = Templates::MakeMany<PanelMenuSquadObject>("03_UI_Assets/Prefabs/Menu/PanelMenuSquadObject",
                                                           gridTopCharacters->Object(), best.size(), "Best_{0:D2}");
    for (size_t i = 0; i < cards.size(); ++i) {
        constexpr float small = 0.84f;
        cards[i]->Object().SetLocalScale(Vec3(small));
        cards[i]->InitSquad(best[i]->m_CharacterName, best[i]->m_RarityType, true);
        cards[i]->EnableSquadAll();
    }
    gridTopCharacters->Reposition();
}

void PanelPopupPlayerProfile::OnButton_Name() { Popups::Open<PanelPopupLogin>(); }

void PanelPopupPlayerProfile::OnButton_Picture()
{
    auto choose = [](int index, const std::string& icon) {
        if (index >= 0) PlayerData::Current().SetCustomProfileIcon(icon);
    };
    Popups::Open<PanelPopupProfileIconSelect>(choose);
}

void PanelPopupPlayerProfile::OnButton_Titles() { Popups::Open<PanelPopUpTitleSystem>(); }
