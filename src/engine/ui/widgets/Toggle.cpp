#include "engine/ui/widgets/Toggle.h"

#include "engine/base/Fields.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/Widget.h"

static std::vector<Toggle*>& Toggles()
{
    static auto* active = new std::vector<Toggle*>;
    return *active;
}

void Toggle::Describe(Fields& f)
{
    MEMBERS(f, group, mayBeNone, mark, change);
    f("isOn", m_isOn);
    SKIPPED(f, changed);
}

void Toggle::OnActivated()
{
    Toggles().push_back(this);
    ShowMark(true);
}
void Toggle::OnDeactivated() { std::erase(Toggles(), this); }

void Toggle::OnClick()
{
    if (!IsEnabled()) return;
    if (m_isOn && group != 0 && !mayBeNone) return;
    Set(!m_isOn);
}

Toggle* Toggle::OnOf(int group)
{
    for (Toggle* toggle : Toggles())
        if (toggle->group == group && toggle->m_isOn) return toggle;
    return nullptr;
}

void Toggle::Set(bool isOn, bool notify)
{
    if (m_isOn == isOn) return;
    m_isOn = isOn;
    Ref<Toggle> self = this;
    if (isOn && group != 0) {
        std::vector<Ref<Toggle>> others; // collected first, since a handler may switch toggles on or off
        for (Toggle* toggle : Toggles())
            if (toggle != this && toggle->group == group) others.emplace_back(toggle);
        for (const Ref<Toggle>& other : others)
            if (other) other->Set(false, notify);
    }
    if (!self || m_isOn != isOn) return;
    ShowMark(!IsActive());
    if (!notify) return;
    changed.Raise(isOn);
    if (self) change.Send(*this, isOn);
}

void Toggle::ShowMark(bool isInstant)
{
    if (mark) TweenAlpha::Begin(mark->Object(), isInstant ? 0.0f : 0.15f, m_isOn ? 1.0f : 0.0f);
}
