// For classes that a long list names without including them. Their own .cpp says `LISTED_COMPONENT(PanelPopupRoster);`,
// the list `class PanelPopupRoster;` and `ComponentTypes::RegisterListed<PanelPopupRoster>();`.
#pragma once

#include "engine/scene/ComponentTypes.h"

template <class T> const ComponentTypes::Kind& ComponentTypes::KindOf()
{
    static const Kind kind = MakeKind<T>();
    return kind;
}

#define LISTED_COMPONENT(Class) template const ComponentTypes::Kind& ComponentTypes::KindOf<Class>()
