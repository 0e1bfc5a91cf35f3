/*
 * Makes the widgets' classes known by name, then registers the loaders of templates, and last
 * starts the pointer. End works from the back: the pointer ends first, then the templates are
 * cleared. The type names stay registered, as End takes none of them back.
 */
#include "engine/ui/UiControls.h"

#include "engine/scene/ComponentTypes.h"
#include "engine/ui/Button.h"
#include "engine/ui/CenterOnChild.h"
#include "engine/ui/DragForwarder.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/Grid.h"
#include "engine/ui/ScrollBar.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Spring.h"
#include "engine/ui/Table.h"
#include "engine/ui/Template.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/TextKey.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Tweens.h"
#include "engine/ui/UiPointer.h"

void UiControls::Start()
{
    // The string is the name by which layouts refer to the class, so it has to stay as it is when
    // a class is renamed. A further component that layouts are to name needs a line here.
    ComponentTypes::Register<Button>("Button");
    ComponentTypes::Register<CenterOnChild>("CenterOnChild");
    ComponentTypes::Register<DragForwarder>("DragForwarder");
    ComponentTypes::Register<DropDown>("DropDown");
    ComponentTypes::Register<Grid>("Grid");
    ComponentTypes::Register<ProgressBar>("ProgressBar");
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
    // After the types, so that their names are known before a template can be loaded.
    Templates::RegisterLoaders();
    UiPointer::Start();
}

void UiControls::End()
{
    UiPointer::End();
    Templates::Clear();
}
