// The popups of this folder, by the names that their layouts use.
#pragma once

void RegisterPopupTypes();
