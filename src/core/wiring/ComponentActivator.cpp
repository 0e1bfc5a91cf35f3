#include "core/wiring/ComponentActivator.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/scene/SceneObject.h"

void ComponentActivator::Record::Describe(Fields& f) { MEMBERS(f, referenceObject, property, value); }

void ComponentActivator::Record::UpdateComponent()
{
    bool hasPropertyChanged = property.hasUpdated(), hasValueChanged = value.hasUpdated();
    auto* object = dynamic_cast<SceneObject*>(referenceObject.GetEngineObject());
    if (!object || !value.isValid() || !(hasPropertyChanged || hasValueChanged)) return;
    ReferenceValue shown = property.GetValue(), wanted = value.GetValue();
    if (shown.IsNull() || wanted.IsNull()) return;
    object->SetActive(Text::EqualsIgnoringCase(shown.Text(), wanted.Text()));
}

void ComponentActivator::Describe(Fields& f) { MEMBERS(f, records, &ComponentActivator::UpdatePanel); }

void ComponentActivator::RunAt(LoopEvent moment)
{
    if (moment == LoopEvent::Enabled || moment == LoopEvent::LateFrame) UpdatePanel();
}

void ComponentActivator::UpdatePanel()
{
    for (Record& record : records) record.UpdateComponent();
}
