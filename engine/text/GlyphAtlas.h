#pragma once

#include <vector>

#include "engine/core/Ref.h"
#include "engine/text/Letters.h"

namespace Engine {

class Texture;

/// The distance fields of the glyphs that have been drawn, of all fonts and for all sizes, on one texture. When that
/// is full a new one is begun; the old one lasts to the end of the frame, for what was drawn with it.
class GlyphAtlas {
 public:
  static Ref<Texture> GetTexture();

  /// Brings the glyphs of one text onto the texture together, and gives them their Quad and Uv.
  static void Prepare(const std::vector<Letter>& letters);
  static bool Has(const Glyph& glyph);

  static void Reset();
};

}  // namespace Engine
