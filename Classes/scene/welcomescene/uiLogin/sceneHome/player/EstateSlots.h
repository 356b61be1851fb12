#pragma once

#include "net/NetService.h"

/// How many estates the player may hold, and buying the right to one more.
namespace EstateSlots {

/// Those of his level and those he has bought.
int count();
/// How many more can be bought.
int leftToBuy();
/// Of the next one, in gold; below 1 there is none.
int price();
/// Asks the server behind the busy overlay, or tells the player that his gold doesn't suffice.
void buy(const ReplyCallback& callback);
/// For the reply: takes the gold, adds the slot and tells the player. False when nothing was bought.
bool takeReply(const FullMessage& reply);

}  // namespace EstateSlots
