// Portraits, cards and fighters.
#include "Kinds.h"

namespace art {

Painters peoplePainters() { return {}; }

}  // namespace art
