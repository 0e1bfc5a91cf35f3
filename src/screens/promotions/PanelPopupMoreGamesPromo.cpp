/*
 * Displays the promotion of one other game. The popup sets only the picture and the button's text;
 * what the button does is decided by the callback in MoreGamesPromotion::Open.
 */
#include "screens/promotions/PanelPopupMoreGamesPromo.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "ui/shared/RemotePicture.h"

LISTED_COMPONENT(PanelPopupMoreGamesPromo);

void PanelPopupMoreGamesPromo::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, textureBanner, labelAction);
}

void PanelPopupMoreGamesPromo::ShowPopup(const std::string& banner, const std::string& actionKey)
{
    RemotePicture::Show(*textureBanner, banner);
    labelAction->SetText(Texts::Get(Texts::Has(actionKey) ? actionKey : "k_PLAY_NOW"));
}
