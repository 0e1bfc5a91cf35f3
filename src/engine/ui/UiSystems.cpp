/*
 * Registers component classes under the names that layouts use, then the template loaders, and
 * starts the pointer last. End goes the other way: it stops the pointer before it clears the
 * templates, and leaves the registered types alone. The classes come from several headers, and one
 * that layouts are to use has to be entered in the list by hand.
 */
#include "engine/ui/UiSystems.h"

#include "engine/scene/ComponentTypes.h"
#include "engine/ui/UiMirror.h"
#include "engine/ui/WidgetScreen.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/pointer/DragForwarder.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/tweens/Spring.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/CenterOnChild.h"
#include "engine/ui/widgets/DropDown.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/SameFontSize.h"
#include "engine/ui/widgets/ScrollBar.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/Slider.h"
#include "engine/ui/widgets/Table.h"
#include "engine/ui/widgets/TextInput.h"
#include "engine/ui/widgets/TextKey.h"
#include "engine/ui/widgets/Toggle.h"

void UiSystems::Start()
{
    // A name that changes here no longer matches layouts written with the old one, even if the
    // class itself stays the same.
    ComponentTypes::Register<Button>("Button");
    ComponentTypes::Register<CenterOnChild>("CenterOnChild");
    ComponentTypes::Register<DragForwarder>("DragForwarder");
    ComponentTypes::Register<DropDown>("DropDown");
    ComponentTypes::Register<Grid>("Grid");
    // Declared in UiMirror.h. Its scale of -1 meets the mirrored screen's -1, and the product of 1
    // shows the panel unmirrored.
    ComponentTypes::Register<KeepsSides>("KeepsSides");
    ComponentTypes::Register<ProgressBar>("ProgressBar");
    ComponentTypes::Register<SameFontSize>("SameFontSize");
    ComponentTypes::Register<ScrollBar>("ScrollBar");
    ComponentTypes::Register<ScrollView>("ScrollView");
    ComponentTypes::Register<Slider>("Slider");
    ComponentTypes::Register<Spring>("Spring");
    ComponentTypes::Register<Table>("Table");
    ComponentTypes::Register<TextInput>("TextInput");
    ComponentTypes::Register<TextKey>("TextKey");
    ComponentTypes::Register<Toggle>("Toggle");
    ComponentTypes::Register<TweenAlpha>("TweenAlpha");
    ComponentTypes::Register<TweenColor>("TweenColor");
    ComponentTypes::Register<TweenPosition>("TweenPosition");
    ComponentTypes::Register<TweenRotation>("TweenRotation");
    ComponentTypes::Register<TweenScale>("TweenScale");
    ComponentTypes::Register<TweenProgressBar>("TweenProgressBar");
    ComponentTypes::Register<TweenSize>("TweenSize");
    ComponentTypes::Register<WidgetScreen>("WidgetScreen");
    Templates::RegisterLoaders();
    UiPointer::Start();
}

void UiSystems::End()
{
    // The pointer stops while the templates still exist.
    UiPointer::End();
    Templates::Clear();
}
