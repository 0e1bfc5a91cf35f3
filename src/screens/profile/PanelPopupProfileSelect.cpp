#include "screens/profile/PanelPopupProfileSelect.h"

#include "backend/QV_Login.h"
#include "backend/QV_Player.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/text/Markup.h"
#include "engine/ui/widgets/Label.h"
#include "online/AsyncGameManager.h"
#include "online/PublicProfile.h"
#include "player/profile/ProfileSelectData.h"
#include "screens/profile/PanelPopupProfileSelectObject.h"

LISTED_COMPONENT(PanelPopupProfileSelect);

void PanelPopupProfileSelect::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelInfo, profileLeft, profileRight);
}

void PanelPopupProfileSelect::ShowPopup(const QV_Login& account)
{
    constexpr const char* stats = "03_UI_Assets/Prefabs/Popup/PanelPopupProfileSelectObject";
    labelInfo->SetText(Texts::Format("k_POP_PROFILE_EXISTS_L", Markup::Escape(account.name)));
    ProfileSelectData theirs;
    theirs.Load(account.customData);
    Templates::Make<PanelPopupProfileSelectObject>(stats, *profileLeft)
        // true: this account is linked to the social network, by which the player has just signed in
        ->Show(Texts::Get("k_POP_PROFILE_ACCOUNT"), account.name, theirs, true);
    Templates::Make<PanelPopupProfileSelectObject>(stats, *profileRight)
        ->Show(Texts::Get("k_POP_PROFILE_DEVICE"), AsyncGameManager::GetUserName(), PublicProfile::Summary(),
               QV_AsyncMultiplayer::IsInitialized() && QV_AsyncMultiplayer::Instance()->player->IsFBLinked());
}
