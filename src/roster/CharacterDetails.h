// A fighter of the roster as he stands now. Belongs to the heap of his team.
#pragma once

#include "engine/base/Heap.h"
#include "items/kinds/eCharacterColors.h"

#include <string>

// At rest: everything but these.
class CharacterDetails : public HeapObject
{
public:
    std::string m_name;
    bool m_IsMale = true;
    eCharacterColors m_characterColors = eCharacterColors::TRANSPERENT;
};
