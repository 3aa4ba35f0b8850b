/*
 * Draws its rectangle as one quad showing _uvRect of the texture, and nothing when the rectangle
 * is empty.
 */
#include "engine/ui/RawImage.h"

#include "engine/graphics/Texture.h"

namespace Engine {

void RawImage::BuildGeometry(Geometry& geometry) {
  if (!GetRect().IsEmpty()) geometry.AddQuad(GetRect(), _uvRect);
}

REGISTER(RawImage)

}  // namespace Engine
