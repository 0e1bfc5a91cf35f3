#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Sprite.h"
#include "support/FieldCoverage.h"

#include <gmock/gmock.h>

using testing::IsEmpty;

TEST(UiFields, NoneIsForgotten) { EXPECT_THAT(ForgottenMembers(), IsEmpty()); }

TEST(UiFields, ACopiedRowIsARowOfItsOwn)
{
    SceneObject& row = SceneObject::Create("Row", &UiRoot::Get().Object());
    row.Add<Widget>().SetSize(300, 50);
    Label& label = SceneObject::Create("Label", &row).Add<Label>();
    label.SetOverflow(Overflow::Grow);
    label.SetText("Titan");
    label.rightAnchor = {&row, 1.0f, -10};

    SceneObject& copy = SceneObject::Copy(row, row.Parent());
    copy.SetLocalPosition({0, -100, 0});
    Label& copied = *copy.GetInChildren<Label>();
    copied.SetText("The Baker");
    copied.UpdateAnchors();
    EXPECT_EQ(label.Text(), "Titan");
    EXPECT_GT(copied.Width(), label.Width());
    EXPECT_EQ(copied.WorldCorners()[2].x, 140.0f);
    EXPECT_LT(copied.WorldCorners()[2].y, -50.0f);
}
