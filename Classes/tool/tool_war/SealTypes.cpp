/*
 * Writes and reads a seal's three bytes in one common order.
 */
#include "tool/tool_war/SealTypes.h"

#include "base/MemWR.h"

void MINT_MARK_DATA::write(MemWR& out) const { out.writeFields(type, level, progress); }
bool MINT_MARK_DATA::read(MemWR& in) { return in.readFields(type, level, progress); }
