/*
 * Fills one row with a player's name, results, online mark and flag, and leaves out what doesn't
 * apply.
 */
#include "screens/nodemap/popups/PanelPopupNodePlayerObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Texture.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/alliance/AlliancePictures.h"
#include "social/events/CooperativeTargets.h"

LISTED_COMPONENT(PanelPopupNodePlayerObject);

void PanelPopupNodePlayerObject::Describe(Fields& f)
{
    MEMBERS(f, objOnline, objName, labelName, labelDamage, labelDefeats, textureCountry);
}

void PanelPopupNodePlayerObject::EnablePlayer(const std::string& name, const CoopPlayerStats& player, bool online,
                                              bool countsDefeats)
{
    constexpr float roomForMark = 32.0f;
    labelName->SetText(name);
    // A score of 0 leaves the column blank instead of showing a zero.
    labelDamage->SetText(player.totalScore > 0 ? Texts::Fill("{0:n0}", player.totalScore) : "");
    labelDefeats->SetText(countsDefeats ? std::to_string(player.ugeDefeats) : "");
    objOnline->SetActive(online);
    // Makes room for the online mark. An offline player's name keeps its position from the layout.
    if (online) objName->SetLocalPosition({roomForMark, 0.0f, 0.0f});
    textureCountry->SetTexture(AlliancePictures::Flag(player.country));
    // Without a country there is no flag to show, so the picture is switched off.
    textureCountry->SetEnabled(!player.country.empty());
}
