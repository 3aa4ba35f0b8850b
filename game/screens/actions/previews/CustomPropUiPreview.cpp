/*
 * Shows a single sprite for a prop, shrunk where needed so that neither side is longer than
 * _maxSize.
 */
#include "game/screens/actions/previews/CustomPropUiPreview.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {

void CustomPropUiPreview::Initialize(Shared<GameplaySession> session, Ref<PropCatalogEntry> entry) {
  Initialize(session, entry->GetCustomUiPreviewSpriteReference());
}

void CustomPropUiPreview::Initialize(Shared<GameplaySession> session, const AssetReference& customIconAssetReference) {
  if (!customIconAssetReference.RuntimeKeyIsValid()) return;

  _image->SetSprite(session->GetAssetLoader()->Load<Sprite>(customIconAssetReference));
  const Vector2 size = _image->GetNativeSize();
  // _maxSize among the candidates keeps the factor at 1 or below, so small pictures aren't
  // enlarged. With 100, a sprite of 400 by 200 becomes 100 by 50, and one of 60 by 40 stays as it
  // is.
  _image->GetRectTransform()->SetSize(size * _maxSize / std::max({size.x, size.y, _maxSize}));
}

REGISTER(CustomPropUiPreview)

}  // namespace Corvane::World
