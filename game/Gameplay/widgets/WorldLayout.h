#pragma once

#include <vector>

#include "engine/scene/Transform.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Something with a size in world units, placed by its top left corner.
class IWorldLayoutElement {
 public:
  virtual ~IWorldLayoutElement() = default;

  virtual float GetWidth() const = 0;
  virtual float GetHeight() const = 0;
};

class WorldLayoutElement : public Component, public IWorldLayoutElement {
 public:
  float GetWidth() const override { return _width; }
  float GetHeight() const override { return _height; }

 private:
  float _width = 0;
  float _height = 0;

  FIELDS(Component, _width, _height)
};

/// Stacks the elements below it downwards, in the middle of a box whose top left corner is its object.
class WorldVerticalLayoutGroup : public Component {
 public:
  void DoLayout();
  /// Where each goes, from that corner.
  std::vector<Vector2> CalculatePositions(const List<Ref<IWorldLayoutElement>>& elements) const;

 private:
  float _width = 0;
  float _height = 0;
  float _spacing = 0;

  FIELDS(Component, _width, _height, _spacing)
};

}  // namespace Corvane::World
