#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class Canvas;
}

namespace Corvane::World {

class CatalogEntry;

/// Keeps one feature of a prop from being used until the child has it.
class FeatureLock : public Component {
 public:
  virtual void Initialize(Ref<CatalogEntry> feature, Ref<PropComponent> prop) = 0;
  virtual void Cleanup() = 0;
  virtual bool IsUnlocked() const = 0;

  FIELDS(Component)
};

/// Lets fingers reach a canvas on a prop through the location's camera.
class PropAttachedWorldSpaceCanvas : public PropTag {
 protected:
  void OnInit(Shared<SavedProp> savedProp) override;

 private:
  Ref<Canvas> _canvas;  // unless set, the one on its object

  FIELDS(PropTag, _canvas)
};

}  // namespace Corvane::World
