/*
 * Fills one row of a list of alliances from the clan passed to EnableClan, and opens that
 * alliance's details when the row is tapped. EnableClan has to run before a tap can be answered,
 * since OnButton_Select takes the id from the clan that is kept there.
 */
#include "screens/alliance/PanelMenuAllianceClanObject.h"

#include "backend/clans/QV_Clan.h"
#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/alliance/AlliancePictures.h"
#include "screens/alliance/popups/PanelPopupAllianceClanInfo.h"

LISTED_COMPONENT(PanelMenuAllianceClanObject);

void PanelMenuAllianceClanObject::Describe(Fields& f)
{
    MEMBERS(f, textureIcon, textureCountry, labelName, labelMembers, labelTrophy, labelType,
            &PanelMenuAllianceClanObject::OnButton_Select);
    SKIPPED(f, _clan);
}

void PanelMenuAllianceClanObject::EnableClan(const std::shared_ptr<QV_Clan>& clan)
{
    // Kept for the tap. The pictures and texts below are copied from the clan just once, so later
    // changes to it show only after another call.
    _clan = clan;
    textureIcon->SetTexture(AlliancePictures::CrestOf(*clan));
    textureCountry->SetTexture(AlliancePictures::Flag(clan->country));
    labelName->SetText(AllianceNames::TagAndName(*clan));
    labelMembers->SetText(Text::Format("{0}/{1}", clan->memberCount, clan->memberMax));
    labelTrophy->SetText(Texts::Fill("{0:n0}", static_cast<int64_t>(clan->profileScores.hp)));
    labelType->SetText(AllianceNames::PrivacyText(clan->privacy));
}

void PanelMenuAllianceClanObject::OnButton_Select()
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Button");
    PanelPopupAllianceClanInfo::OpenForAlliance(_clan->id);
}
