#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/math/Rect.h"
#include "engine/text/DistanceField.h"

namespace Engine {

class Typeface;

/// The shape of a character. Lengths are in em, the font's size; y runs up from the baseline.
struct Glyph {
  Typeface* Owner = nullptr;  // none for the box that stands for a character that no font has
  unsigned Index = 0;
  float Advance = 0;
  Rect Ink;  // empty for a blank

  // Kept by the atlas.
  int AtlasEdition = 0;
  Rect Quad;  // the ink with its margin
  Rect Uv;

  static Glyph& GetBox();
  std::vector<OutlineEdge> Trace(float texelsPerEm) const;
};

/// An opened font file. Lengths are in em.
class Typeface {
 public:
  /// Throws when the bytes are no font of outlines.
  explicit Typeface(std::string file);
  ~Typeface();

  /// Throws ArgumentError unless the file is such a font and all its tables are whole.
  static void CheckFile(const std::string& file);

  float GetAscent() const { return _ascent; }
  float GetDescent() const { return _descent; }

  /// None when the font lacks the character. A glyph lives as long as its typeface.
  Glyph* FindGlyph(char32_t character);

  /// What to add to the gap between two neighbours.
  float GetKerning(char32_t left, char32_t right);
  /// From now on every pair has none.
  void DropKerning();

  std::vector<OutlineEdge> Trace(const Glyph& glyph, float texelsPerEm);

 private:
  struct Libraries;

  bool LoadOutline(unsigned index);
  Glyph MeasureGlyph(char32_t character);
  float MeasureKerning(char32_t left, char32_t right);

  std::string _file;
  std::unique_ptr<Libraries> _libraries;  // they read from _file
  float _emPerUnit = 0;
  float _ascent = 0;
  float _descent = 0;
  std::unordered_map<char32_t, Glyph> _glyphs;
  std::unordered_map<uint64_t, float> _kernings;
};

using Typefaces = std::vector<std::shared_ptr<Typeface>>;

}  // namespace Engine
