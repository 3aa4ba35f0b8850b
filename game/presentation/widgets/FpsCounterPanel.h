#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class ToggleableComponent;

/// Shows or hides the frame rate. In a release it begins hidden.
class FpsCounterPanel : public Component {
 public:
  /// The one that was created last, or none.
  static Ref<FpsCounterPanel> Instance() { return _instance; }

  bool GetVisible() const;
  void SetVisible(bool visible);

 protected:
  void Created() override;

 private:
  static inline Ref<FpsCounterPanel> _instance;

  Ref<ToggleableComponent> _toggleableComponent;

  FIELDS(Component, _toggleableComponent)
};

/// Writes the frames of each second into the label beside it.
class FrameRateLabel : public Component {
 protected:
  void Update() override;

 private:
  int _frames = 0;
  float _seconds = 0;

  FIELDS(Component)
};

}  // namespace Corvane::World
