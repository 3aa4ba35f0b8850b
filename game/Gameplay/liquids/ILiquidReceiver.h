#pragma once

#include <limits>

#include "engine/core/Ref.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class LiquidCatalogEntry;
class RaycastTarget;

/// A tag that can be poured into: a container, a drain, a mouth.
class ILiquidReceiver {
 public:
  virtual ~ILiquidReceiver() = default;

  /// What must be hovered over to reach it.
  virtual Ref<RaycastTarget> GetRaycastTarget() const = 0;
  virtual bool CanReceiveLiquid(Ref<LiquidCatalogEntry> /*liquid*/) const { return true; }
  virtual void ReceiveLiquid(Ref<LiquidCatalogEntry> liquid) = 0;
  /// The height in the world below which nothing of what is poured in is seen.
  virtual float GetEndOfStream() const { return -std::numeric_limits<float>::infinity(); }
};

}  // namespace Corvane::World
