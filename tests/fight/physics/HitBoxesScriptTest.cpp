/*
 * Copies a figure with its hit boxes and checks that the copy's boxes and bones are its own.
 */
#include "fight/physics/HitBoxesScript.h"

#include "engine/scene/SceneObject.h"
#include "fight/physics/BodyBoxes.h"
#include "support/Puppet.h"

#include <gtest/gtest.h>

TEST(HitBoxesScript, ACopiedFigureHasBoxesOfItsOwn)
{
    SceneObject& figure = Puppet::Create();
    HitBoxesScript& boxes = figure.Add<HitBoxesScript>();
    boxes.hitBoxes = BodyBoxes::Of(figure);
    SceneObject& copy = SceneObject::Copy(figure);
    const HitBoxesScript& copied = *copy.Get<HitBoxesScript>();
    ASSERT_GT(copied.hitBoxes.size(), 1u);
    // The mark is set through the copy; if both lists pointed to the same boxes, the original's
    // front box would be struck too.
    copied.hitBoxes.front()->isStruck = true;
    EXPECT_FALSE(boxes.hitBoxes.front()->isStruck);
    EXPECT_EQ(copied.GetTransform(BodyPart::lowerTorso), copy.FindDeep("Hips"));
    EXPECT_EQ(boxes.GetTransform(BodyPart::lowerTorso), figure.FindDeep("Hips"));
}
