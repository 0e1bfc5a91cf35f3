// A handler that belongs to an object and does nothing once the object is gone: for calls that may come back late, such
// as the answer to a request that a screen sent before it was closed.
//
//     inbox.GetRewardList(Bind(this, &PanelMenuSocialInbox::OnRewardListDownload));
#pragma once

#include "engine/base/Ref.h"

#include <functional>
#include <type_traits>
#include <utility>

/// Returns a handler that calls a method of the owner, or any other function, and does nothing once the owner is gone.
template <class Owner, class Handler> auto Bind(Owner* owner, Handler handler)
{
    return [owner = Ref<Owner>(owner), handler = std::move(handler)]<class... Args>(Args&&... args) {
        Owner* live = owner.Get();
        if (!live) return;
        if constexpr (std::is_member_function_pointer_v<Handler>)
            (live->*handler)(std::forward<Args>(args)...);
        else
            std::invoke(handler, std::forward<Args>(args)...);
    };
}
