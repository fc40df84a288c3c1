#pragma once

#include <nlohmann/json_fwd.hpp>

namespace sampleshop {

using Json = nlohmann::ordered_json; // Keys keep their order.

}
