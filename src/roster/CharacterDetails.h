// A fighter of the roster as he stands now. Belongs to the heap of his team.
#pragma once

#include "engine/base/Heap.h"
#include "roster/eCharacterColors.h"

// At rest: everything but these two.
class CharacterDetails : public HeapObject
{
public:
    bool m_IsMale = true;
    eCharacterColors m_characterColors = eCharacterColors::TRANSPERENT;
};
