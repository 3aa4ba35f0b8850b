/*
 * Gathers palette rows in one shared texture, and finds a row that is already there by its exact
 * colours.
 */
#include "engine/graphics/PaletteTable.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <map>

#include "engine/graphics/Texture.h"

namespace Engine {

void PaletteTable::Redirect(Ref<Texture>& palette, float& row) {
  constexpr int Width = 4, Height = 1024;
  using Colors = std::array<uint32_t, Width>;
  static Ref<Texture> table;
  static std::map<Colors, int> rows;

  if (palette->GetWidth() != Width || !palette->IsSmooth()) return;
  const Pixels& pixels = palette->GetPixels();
  if (pixels.Width != Width || pixels.Format != PixelFormat::Rgba) return;
  if (!table) {
    table = Texture::Create(Pixels(Width, Height));
    // The numbers of the rows count only for the table they were written to.
    rows.clear();
  }

  Colors colors;
  // Of 4 rows, a height of 0.625 gives 2.5 and so row 2; a height of 1 is held to row 3.
  const int ownRow = std::clamp(static_cast<int>(row * pixels.Height), 0, pixels.Height - 1);
  std::memcpy(colors.data(), &pixels.Bytes[ownRow * sizeof colors], sizeof colors);
  auto found = rows.find(colors);
  if (found == rows.end()) {
    if (rows.size() == Height) return;
    found = rows.emplace(colors, rows.size()).first;
    std::memcpy(table->ChangeRows(found->second, 1).data(), colors.data(), sizeof colors);
  }
  palette = table;
  // The middle of the row, where smoothing mixes in no neighbour: row 2 gives 2.5 / 1024.
  row = (found->second + 0.5f) / Height;
}

}  // namespace Engine
