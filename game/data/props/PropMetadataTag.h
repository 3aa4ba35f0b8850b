#pragma once

#include "engine/types/Fields.h"
#include "game/data/props/ThumbnailData.h"

namespace Engine {
class Texture;
}

namespace Corvane::World {

/// Data that only some props or options have, found by its class.
class PropMetadataTag : public Record {
 protected:
  PropMetadataTag() = default;

  FIELDS(Record)
};

/// A thumbnail of any kind.
class ThumbnailDataTag : public PropMetadataTag {
 public:
  const ThumbnailData& GetThumbnailData() const { return _thumbnailData; }

 protected:
  ThumbnailDataTag() = default;

 private:
  ThumbnailData _thumbnailData;

  FIELDS(PropMetadataTag, _thumbnailData)
};

/// The thumbnail of a prop.
class PropThumbnailDataTag : public ThumbnailDataTag {
  FIELDS(ThumbnailDataTag)
};

/// The thumbnail of a fish of the aquarium.
class FishThumbnailDataTag : public ThumbnailDataTag {
  FIELDS(ThumbnailDataTag)
};

/// What is shown in place of a drawing that isn't there.
class FallbackTextureDataTag : public PropMetadataTag {
 public:
  List<Ref<Texture>> FallbackTextures;

  FIELDS(PropMetadataTag, FallbackTextures)
};

}  // namespace Corvane::World
