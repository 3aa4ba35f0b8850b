#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// A covered rectangle of the screen; X and Y are its left and top edge.
struct DisplayObstruction {
  bool IsTransparent = false;
  int X = 0;
  int Y = 0;
  int Width = 0;
  int Height = 0;

  std::string ToString() const;

  template <class Json>
  void Members(Json& json) {
    json("transparent", IsTransparent)("x", X)("y", Y)("width", Width)("height", Height);
  }
};

/// In the native layer's units.
struct DisplaySafeArea {
  int Top = 0;
  int Bottom = 0;
  int Left = 0;
  int Right = 0;

  template <class Json>
  void Members(Json& json) {
    json("top", Top)("bottom", Bottom)("left", Left)("right", Right);
  }
};

/// What covers the screen in one orientation.
struct DisplayObstructionsInfo {
  Text Orientation;
  List<Shared<DisplayObstruction>> Obstructions = nullptr;
  Shared<DisplaySafeArea> SafeArea;

  std::string ToString() const;

  template <class Json>
  void Members(Json& json) {
    json("orientation", Orientation)("obstructions", Obstructions)("safeArea", SafeArea);
  }
};

}  // namespace Corvane::Enterprise
