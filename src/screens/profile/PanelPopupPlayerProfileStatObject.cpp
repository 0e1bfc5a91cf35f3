#include "screens/profile/PanelPopupPlayerProfileStatObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"

LISTED_COMPONENT(PanelPopupPlayerProfileStatObject);

void PanelPopupPlayerProfileStatObject::Describe(Fields& f) { MEMBERS(f, labelStat, labelValue); }

void PanelPopupPlayerProfileStatObject::Show(const std::string& stat, int64_t value)
{
    labelStat->SetText(stat);
    labelValue->SetText(Texts::Fill("{0:n0}", value));
}
