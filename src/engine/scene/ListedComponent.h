// Lets a long list name component classes without including them. The class's .cpp has
// `LISTED_COMPONENT(PanelPopupItemInfo);`, the list has `class PanelPopupItemInfo;` and
// `ComponentTypes::RegisterListed<PanelPopupItemInfo>();`.
#pragma once

#include "engine/scene/ComponentTypes.h"

template <class T> const ComponentTypes::Kind& ComponentTypes::KindOf()
{
    static const Kind kind = MakeKind<T>();
    return kind;
}

#define LISTED_COMPONENT(Class) template const ComponentTypes::Kind& ComponentTypes::KindOf<Class>()
