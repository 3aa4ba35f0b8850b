/*
 * Packs the distance fields of glyphs into square pages, of which only the last is filled. Each
 * page has its own edition number, and a glyph carries the number of the page it was last put on,
 * so a new page makes all older places invalid at once. Prepare tries the current page first and
 * begins larger ones until the whole text fits; the Flush step then drops all but the last.
 */
#include "engine/text/GlyphAtlas.h"

#include <algorithm>

#include "engine/core/Frame.h"
#include "engine/graphics/Texture.h"

namespace Engine {
namespace {

/// One texture, filled with glyphs in rows from the bottom.
class AtlasPage {
 public:
  static constexpr int SmallestSide = 512;
  static constexpr int LargestSide = 4096;

  explicit AtlasPage(int side) : _texture(Texture::Create(Pixels(side, side, PixelFormat::Distance))), _side(side) {}
  ~AtlasPage() {
    if (_texture) _texture->Unload();
  }

  Ref<Texture> GetTexture() const { return _texture; }
  int GetSide() const { return _side; }
  bool Has(const Glyph& glyph) const { return glyph.AtlasEdition == _edition; }

  /// False when there is no room for all.
  bool TryAdd(const std::vector<Letter>& letters) {
    // Letters without a shape count as placed. The search stops at the first glyph that finds no
    // room; those before it stay on the page.
    return std::ranges::all_of(letters, [&](const Letter& letter) { return !letter.Shape || TryAdd(*letter.Shape); });
  }

 private:
  static constexpr float TexelsPerEm = 56;

  bool TryAdd(Glyph& glyph) {
    if (Has(glyph)) return true;

    const DistanceField field = DistanceField::FromOutline(glyph.Trace(TexelsPerEm));
    // At the right edge the pen goes back to the left, above the tallest glyph so far. The second
    // test then fails for a glyph that is too wide or too high even there.
    if (_pen.x + field.Size.x > _side) _pen = {0, _rowTop};
    if (_pen.x + field.Size.x > _side || _pen.y + field.Size.y > _side) return false;

    const std::span<uint8_t> rows = _texture->ChangeRows(_pen.y, field.Size.y);
    for (int row = 0; row < field.Size.y; ++row) {
      // The rows span the whole texture, so the step from one to the next is the page's side, not
      // the glyph's width.
      std::copy_n(&field.Texels[row * field.Size.x], field.Size.x, &rows[row * _side + _pen.x]);
    }
    glyph.AtlasEdition = _edition;
    // The quad is in em and the Uv in shares of the page: 28 texels are half an em, and texel 128
    // of a 512 page is at 0.25.
    glyph.Quad = Scaled(field.Corner, field.Size, TexelsPerEm);
    glyph.Uv = Scaled(_pen, field.Size, _side);

    _rowTop = std::max(_rowTop, _pen.y + field.Size.y);
    _pen.x += field.Size.x;
    return true;
  }

  static Rect Scaled(Vector2 corner, Vector2 size, float unit) {
    return Rect::FromMinMax(corner / unit, (corner + size) / unit);
  }

  static inline int _lastEdition = 0;  // is never put back: glyphs may outlive a reset

  Ref<Texture> _texture;
  int _side;
  int _edition = ++_lastEdition;
  Vector2Int _pen{0};
  int _rowTop = 0;
};

std::vector<std::unique_ptr<AtlasPage>> atlasPages;  // the last one is in use

AtlasPage& BeginAtlasPage(int side) { return *atlasPages.emplace_back(std::make_unique<AtlasPage>(side)); }

AtlasPage& CurrentAtlasPage() {
  return atlasPages.empty() ? BeginAtlasPage(AtlasPage::SmallestSide) : *atlasPages.back();
}

void DropFullAtlasPages() {
  if (atlasPages.size() > 1) atlasPages.erase(atlasPages.begin(), atlasPages.end() - 1);
}

}  // namespace

Ref<Texture> GlyphAtlas::GetTexture() { return CurrentAtlasPage().GetTexture(); }

void GlyphAtlas::Prepare(const std::vector<Letter>& letters) {
  if (CurrentAtlasPage().TryAdd(letters)) return;

  // A text with more glyphs than the largest page holds goes without the last of them.
  for (int side = CurrentAtlasPage().GetSide();;) {
    side = std::min(side * 2, AtlasPage::LargestSide);
    if (BeginAtlasPage(side).TryAdd(letters) || side == AtlasPage::LargestSide) return;
  }
}

bool GlyphAtlas::Has(const Glyph& glyph) { return CurrentAtlasPage().Has(glyph); }

void GlyphAtlas::Reset() { atlasPages.clear(); }

FRAME_STEP(Flush, &DropFullAtlasPages)
ON_RESET(Assets, &GlyphAtlas::Reset)

}  // namespace Engine
