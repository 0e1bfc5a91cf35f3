/*
 * Lists moved objects with two poses each, until PutBack empties the list.
 */
#include "fight/presentation/DrawnPoses.h"

#include "engine/scene/SceneObject.h"

void DrawnPoses::Remember(SceneObject& object) { m_moved.push_back({object, object.LocalPose(), {}}); }

void DrawnPoses::Settle()
{
    // Before this, `drawn` is a default pose, which PutBack would usually take for a later move.
    for (Moved& moved : m_moved) moved.drawn = moved.object->LocalPose();
}

void DrawnPoses::PutBack()
{
    for (const Moved& moved : m_moved)
        if (SceneObject* object = moved.object.Get(); object && object->LocalPose() == moved.drawn)
            object->SetLocalPose(moved.step);
    m_moved.clear();
}
