#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class SpriteRenderer;
}

namespace Corvane::World {

class WorldMapSeasonConfig;

/// Dresses the world map for a season while that lasts, and whenever content calls for it.
class MapSeasonComponent : public PropTag {
 public:
  struct RendererInfo : Record {
    Ref<SpriteRenderer> _renderer;
    std::string _targetSpriteName;  // it gets the season's first sprite whose name ends so
    bool _isSwapSprite = false;     // as its picture for the night

    FIELDS(Record, _renderer, _targetSpriteName, _isSwapSprite)
  };

  void SetSeasonalTextures();

 protected:
  void OnInit(Shared<SavedProp>) override;

 private:
  Ref<WorldMapSeasonConfig> _currentActiveSeason;
  List<RendererInfo> _rendererInfos;
  List<Ref<SpriteRenderer>> _cloudRenderers;

  FIELDS(PropTag, _currentActiveSeason, _rendererInfos, _cloudRenderers)
};

}  // namespace Corvane::World
