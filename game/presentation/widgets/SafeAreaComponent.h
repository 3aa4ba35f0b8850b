#pragma once

#include <optional>
#include <span>
#include <string>

#include "engine/math/Rect.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// A screen of another shape, for trying layouts.
struct SimulatedSafeArea {
  float RatioX = 1;
  float RatioY = 1;

  /// None in normal play.
  static std::optional<SimulatedSafeArea> Current;
  static std::span<const SimulatedSafeArea> GetAll();

  /// "18.5:9".
  std::string GetName() const;
  /// The largest of this shape in the middle of the display's safe area.
  Rect GetRect() const;
};

/// So many more pixels that are kept free, for trying layouts.
struct UIOffset {
  float Left = 0;
  float Right = 0;
  float Top = 0;
  float Bottom = 0;

  static UIOffset Current;
};

/// Anchors its rectangle to the part of the screen that no notch or rounded corner hides. Its parent fills the screen.
class SafeAreaComponent : public Component {
 public:
  /// In pixels from the bottom left; the simulated one, if there is one.
  static Rect GetSafeArea();
  static Rect ApplyOffset(Rect area);

 protected:
  void Started() override { Refresh(); }
  void Update() override { Refresh(); }

 private:
  void Refresh();

  std::optional<Rect> _lastAnchors;

  FIELDS(Component)
};

}  // namespace Corvane::World
