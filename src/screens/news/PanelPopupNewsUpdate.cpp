#include "screens/news/PanelPopupNewsUpdate.h"

#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/render/Texture.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "ui/shared/RemotePicture.h"

LISTED_COMPONENT(PanelPopupNewsUpdate);

void PanelPopupNewsUpdate::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, textureUpdate, labelInfo);
}

void PanelPopupNewsUpdate::ShowPopup(const std::string& texture, const std::string& textureURL,
                                     const std::string& descKey)
{
    if (!texture.empty())
        if (auto picture = Resources::Load<Texture>("03_UI_Assets/Textures/WhatsNew/" + texture))
            textureUpdate->SetTexture(std::move(picture));
    RemotePicture::Show(*textureUpdate, textureURL);
    labelInfo->SetText(Text::Replace(Texts::Get(descKey), "^", "\n"));
}
