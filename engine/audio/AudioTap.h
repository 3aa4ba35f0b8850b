#pragma once

#include <functional>
#include <span>

namespace Engine {

/// Is handed what is heard, interleaved, with the number of channels, on the thread that mixes.
using AudioTap = std::function<void(std::span<const float> samples, int channels)>;

}  // namespace Engine
