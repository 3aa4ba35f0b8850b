#pragma once

namespace Corvane::World {

/// A tag whose prop moves on by itself, such as a balloon on the wind: what is behind it will be in sight again.
class IPassesBy {
 public:
  virtual ~IPassesBy() = default;
};

}  // namespace Corvane::World
