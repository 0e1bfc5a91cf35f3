#include "ui/framework/popups/Popups.h"

#include "engine/ui/pointer/UiPointer.h"

#include <algorithm>

static std::vector<Popups::Example>& Examples()
{
    static auto& examples = *new std::vector<Popups::Example>;
    return examples;
}

void Popups::OverOthers(const std::function<void()>& open)
{
    const Ref<PopupManager> popups = PopupManager::GetInstance();
    const Ref<PopUpBase> shown = popups ? popups->Shown() : nullptr;
    UiPointer::HandleFor(shown ? &shown->Object() : nullptr, open);
}

const std::vector<Popups::Example>& Popups::All() { return Examples(); }

void Popups::List(Example example)
{
    if (!std::ranges::count(Examples(), example.name, &Example::name)) Examples().push_back(std::move(example));
}
