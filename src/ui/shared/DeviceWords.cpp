/*
 * Writes the text that suits the present input device on the label: on activation, after a change
 * of the key, and whenever DeviceInUse reports a change.
 */
#include "ui/shared/DeviceWords.h"

#include "core/input/DeviceInUse.h"
#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"

LISTED_COMPONENT(DeviceWords);

void DeviceWords::Describe(Fields& f)
{
    MEMBERS(f, key);
    SKIPPED(f, m_device);
}

void DeviceWords::SetTextKey(const std::string& textKey)
{
    key = textKey;
    Refresh();
}

void DeviceWords::OnActivated()
{
    // The device may have changed while the object was inactive and not connected, so a refresh
    // follows at once.
    m_device = DeviceInUse::Changed().Connect(Bind(this, &DeviceWords::Refresh));
    Refresh();
}

void DeviceWords::Refresh() { Get<Label>()->SetText(Texts::Get(DeviceInUse::TextForDevice(key))); }
