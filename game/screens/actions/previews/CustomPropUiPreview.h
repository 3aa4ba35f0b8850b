#pragma once

#include "engine/assets/AssetReference.h"
#include "game/screens/actions/previews/IPropUiPreview.h"

namespace Engine {
class Image;
}

namespace Corvane::World {

class GameplaySession;
class PropCatalogEntry;

/// One sprite that stands for a prop. A reference that names none leaves the last one.
class CustomPropUiPreview : public IPropUiPreview {
 public:
  void Initialize(Shared<GameplaySession> session, Ref<PropCatalogEntry> entry);
  void Initialize(Shared<GameplaySession> session, const AssetReference& customIconAssetReference);

 private:
  Ref<Image> _image;
  float _maxSize = 100;  // a larger picture, as of a sofa, is shrunk to fit

  FIELDS(IPropUiPreview, _image, _maxSize)
};

}  // namespace Corvane::World
