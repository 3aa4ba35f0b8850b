#pragma once

#include "engine/core/Ref.h"

namespace Engine {

class Texture;

/// One texture with every row of four colours that has been drawn with, so that pictures of different palettes share
/// a draw call.
class PaletteTable {
 public:
  /// Exchanges a palette and the height of its row for the table and the height of the same colours there. Palettes
  /// of another make stay as they are, and so do new rows once the table is full.
  static void Redirect(Ref<Texture>& palette, float& row);
};

}  // namespace Engine
