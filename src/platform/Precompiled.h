#pragma once

// Standard headers that nearly every file needs. Sources still include what they use.
#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>
