#pragma once

#include "engine/assets/Asset.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Sprite;
class Texture;
}  // namespace Engine

namespace Corvane::World {

/// One picture of a preview. Its offset and size are parts of the preview's size.
struct SpriteWithTransform : Record {
  Ref<Sprite> _sprite;
  bool _isSvg = false;
  bool _hasColor = false;
  Color _color;
  Vector2 _relOffset;
  Vector2 _relSize;
  float _rotation = 0;  // degrees

  FIELDS(Record, _sprite, _isSvg, _hasColor, _color, _relOffset, _relSize, _rotation)
};

/// A prop as menus show it: its pictures, and the distances from its outline.
class PropUIPreviewData : public Asset {
 public:
  Ref<Sprite> GetSdfSprite() const { return _outlineSdfTexture; }
  ReadOnlyList<SpriteWithTransform> GetSprites() const { return _spritesWithScalesAndOffsets; }
  Ref<Texture> GetSdfTexture() const;

 private:
  Ref<Sprite> _outlineSdfTexture;
  List<SpriteWithTransform> _spritesWithScalesAndOffsets;

  FIELDS(Asset, _outlineSdfTexture, _spritesWithScalesAndOffsets)
};

}  // namespace Corvane::World
