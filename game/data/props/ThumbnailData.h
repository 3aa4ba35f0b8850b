#pragma once

#include "engine/assets/AssetReference.h"
#include "engine/math/Vector.h"
#include "engine/types/Fields.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class CharacterSkinPart;

/// One picture or mesh of a thumbnail.
class ThumbnailPart : public Record {
 public:
  bool IgnoreThumbnailConfig = false;  // for authors; the game doesn't read it

  AssetReference GetSpriteReference() const { return _spriteReference; }
  AssetReference GetMeshReference() const { return _meshReference; }
  Ref<CharacterSkinPart> GetSkinPart() const { return _skinPart; }
  bool GetDisableRecoloring() const { return _disableRecoloring; }
  bool HasGradient() const { return _hasGradient; }
  Vector2 GetPosition() const { return _position; }
  float GetZRotation() const { return _zRotation; }
  Vector2 GetPivot() const { return _pivot; }

 private:
  AssetReference _spriteReference;
  AssetReference _meshReference;  // drawn when there is no sprite
  Ref<CharacterSkinPart> _skinPart;
  bool _disableRecoloring = false;
  bool _hasGradient = false;
  Vector2 _position;
  float _zRotation = 0;  // degrees
  Vector2 _pivot{0.5f, 0.5f};

  FIELDS(Record, _spriteReference, _meshReference, _skinPart, _disableRecoloring, _hasGradient, _position, _zRotation,
         _pivot, IgnoreThumbnailConfig)
};

/// How the small picture of an option or a prop is put together, from back to front, and placed in its frame.
class ThumbnailData : public Record {
 public:
  Vector2 GetOffset() const { return _offset; }
  float GetScale() const { return _scale; }
  Vector2 GetSize() const { return _size; }
  ReadOnlyList<ThumbnailPart> GetParts() const { return _parts; }

 private:
  Vector2 _offset;
  float _scale = 1;
  Vector2 _size;
  List<ThumbnailPart> _parts;

  FIELDS(Record, _offset, _scale, _size, _parts)
};

}  // namespace Corvane::World
