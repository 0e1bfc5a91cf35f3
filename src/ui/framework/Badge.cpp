/*
 * Switches a badge between hidden, dot and number.
 */
#include "ui/framework/Badge.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"

LISTED_COMPONENT(Badge);

void Badge::Describe(Fields& f) { MEMBERS(f, objCount, objDot, labelCount); }

void Badge::Show(int count)
{
    constexpr int most = 999;
    // Of the negative numbers only -1 shows the mark; -2 would hide it.
    Object().SetActive(count == -1 || count > 0);
    objDot->SetActive(count < 0);
    objCount->SetActive(count > 0);
    // 999 is written in full, 1000 becomes "999+".
    labelCount->SetText(count > most ? std::to_string(most) + "+" : std::to_string(count));
}
