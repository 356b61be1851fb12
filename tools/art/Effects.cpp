// Light, fire, smoke and numbers.
#include "Kinds.h"

namespace art {

Painters effectPainters() { return {}; }

}  // namespace art
