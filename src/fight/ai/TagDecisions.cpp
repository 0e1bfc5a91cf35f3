// When the computer opponent changes places with a partner.
#include "fight/ai/TindraRandomAI.h"

// At rest: tags.
void TindraRandomAI::ValidateTagPossibility() {}
void TindraRandomAI::ConsiderTag() {}
void TindraRandomAI::ForceAITagOut() {}
