#pragma once

#include <string_view>

#include "engine/core/Ref.h"

namespace Engine {

class TrackAsset;

/// A timeline is shared by all who play it; this is what it asks of the one who plays it now.
class IReferenceResolver {
 public:
  virtual ~IReferenceResolver() = default;

  /// What an exposed name stands for, or none.
  virtual Ref<Object> GetReferenceValue(int id) const = 0;
  /// What a track drives, or none.
  virtual Ref<Object> GetGenericBinding(Ref<TrackAsset>) const { return nullptr; }
  virtual void RaiseSignal(std::string_view name) const = 0;

  /// Whether the engine's own tracks put back what they have changed.
  virtual bool RevertsOnStop() const { return false; }
  virtual bool RevertsOnDestroy() const { return false; }
};

}  // namespace Engine
