#pragma once

#include <memory>
#include <vector>

// The rows of the game's database and of a player's save. They are shared: whoever remembers one keeps it,
// and adding others does not move it.
template <class Row>
using Table = std::vector<std::shared_ptr<Row>>;
