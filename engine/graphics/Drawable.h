#pragma once

#include <optional>

#include "engine/graphics/DrawModes.h"
#include "engine/math/Bounds.h"
#include "engine/scene/Component.h"

namespace Engine {

class Camera;
class DrawList;

/// What a camera draws, as one whole: a renderer or a canvas. The order is sorting layer, sorting order, render queue,
/// distance from far to near, and last the order of creation.
class Drawable : public Component {
 public:
  Drawable();

  int GetSortingLayer() const { return _sortingLayer; }
  void SetSortingLayer(int sortingLayer) { _sortingLayer = sortingLayer; }
  int GetSortingOrder() const { return _sortingOrder; }
  void SetSortingOrder(int sortingOrder) { _sortingOrder = sortingOrder; }
  virtual int GetRenderQueue() const { return RenderQueue::Blended; }

  /// In the world. Without any, it is seen wherever the camera looks.
  virtual std::optional<Bounds> FindBounds() const { return std::nullopt; }
  /// Whether the camera draws it: unless a class without bounds knows better, when it sees the object's layer and them.
  virtual bool IsSeenBy(const Camera& camera) const;
  virtual void Draw(DrawList& list) = 0;

  /// For the engine: those that are enabled on an active object, the oldest first.
  static List<Ref<Drawable>> GetAll();

 private:
  int _sortingLayer = 0;
  int _sortingOrder = 0;

  FIELDS(Component, _sortingLayer, _sortingOrder)
};

}  // namespace Engine
