#pragma once

#include <string_view>

#include "platform/reflect/Json.h"

// A dialogue file in a few words, one node a line: its ID, its comments, where it leads. "!" marks actions.
//
//     1 hello|are you there > 2        two lines, one after the other
//     2? who|the cat > 3|nobody > !5   options; the first comment is the line above them
//     3 miaow                          the end
//     !5 door.Open wait goto=1 > 3     calls `Open` on the object "door", and waits
//
// "(Wren-1 timer=8)" before a line says who speaks and gives the node variables; actions have theirs as
// "(cat=+1)" at the same place, and "int=2" as their number. "{2}" ends an option that has this choice
// number.
Json SmallDialogue(std::string_view text);
