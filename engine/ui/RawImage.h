#pragma once

#include "engine/ui/Graphic.h"

namespace Engine {

/// Shows a texture, or a part of it: what a camera drew, a video, a painting.
class RawImage : public Graphic {
 public:
  Ref<Texture> GetTexture() const override { return _texture; }
  void SetTexture(Ref<Texture> texture) { _texture = texture; }
  Rect GetUvRect() const override { return _uvRect; }

 protected:
  void BuildGeometry(Geometry& geometry) override;

 private:
  Ref<Texture> _texture;
  Rect _uvRect{0, 0, 1, 1};

  FIELDS(Graphic, _texture, _uvRect)
};

}  // namespace Engine
