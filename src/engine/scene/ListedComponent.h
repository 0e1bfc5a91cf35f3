// For classes that a long list names without including them. Their own .cpp says `LISTED_COMPONENT(PanelPopupItemInfo);`,
// the list `class PanelPopupItemInfo;` and `ComponentTypes::RegisterListed<PanelPopupItemInfo>();`.
#pragma once

#include "engine/scene/ComponentTypes.h"

template <class T> const ComponentTypes::Kind& ComponentTypes::KindOf()
{
    static const Kind kind = MakeKind<T>();
    return kind;
}

#define LISTED_COMPONENT(Class) template const ComponentTypes::Kind& ComponentTypes::KindOf<Class>()
