#pragma once

namespace Corvane::World {

/// A tag with something under way, such as a bite, that a save would end at once, before the child's eyes.
class IUnfinished {
 public:
  virtual ~IUnfinished() = default;

  virtual bool IsUnfinished() const = 0;
};

}  // namespace Corvane::World
