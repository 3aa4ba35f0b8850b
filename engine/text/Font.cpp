/*
 * Holds the typeface decoded from a font's bytes and collects those of its fallbacks by following
 * the chain from font to font.
 */
#include "engine/text/Font.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/text/Typeface.h"

namespace Engine {

Ref<Font> Font::GetDefault() { return Assets::Load<Font>("fonts/Comfortaa"); }

Typefaces Font::GetTypefaces() const {
  Typefaces typefaces;
  std::vector<const Font*> seen;  // fallbacks may run in a circle
  for (const Font* font = this; font && std::ranges::count(seen, font) == 0; font = font->_fallback.Get()) {
    seen.push_back(font);
    // A font without a typeface adds nothing, but the search still goes on to its fallback.
    if (font->_typeface) typefaces.push_back(font->_typeface);
  }
  return typefaces;
}

void Font::DropKerning() {
  for (const auto& typeface : GetTypefaces()) typeface->DropKerning();
}

void Font::Decode(std::string bytes) { _typeface = std::make_shared<Typeface>(std::move(bytes)); }

REGISTER(Font)

}  // namespace Engine
