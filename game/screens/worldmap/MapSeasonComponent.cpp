#include "game/screens/worldmap/MapSeasonComponent.h"

#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/lighting/TextureSwapHandlers.h"
#include "game/data/config/WorldMapSeasonConfig.h"

namespace Corvane::World {

void MapSeasonComponent::OnInit(Shared<SavedProp>) {
  if (_currentActiveSeason && _currentActiveSeason->IsNow()) SetSeasonalTextures();
}

void MapSeasonComponent::SetSeasonalTextures() {
  for (const RendererInfo& info : _rendererInfos) {
    for (Ref<Sprite> sprite : _currentActiveSeason->SeasonalSprites) {
      if (!sprite->GetName().ends_with(info._targetSpriteName)) continue;

      if (info._isSwapSprite) {
        info._renderer->RequireComponent<SpriteSwapHandler>()->SetSprites(nullptr, sprite);
      } else {
        info._renderer->SetSprite(sprite);
      }
      break;
    }
  }
  for (Ref<SpriteRenderer> cloud : _cloudRenderers) cloud->SetColor(_currentActiveSeason->CloudsColor);
}

REGISTER(MapSeasonComponent::RendererInfo)
REGISTER(MapSeasonComponent, &MapSeasonComponent::SetSeasonalTextures)

}  // namespace Corvane::World
