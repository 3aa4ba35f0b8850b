#pragma once

#include <functional>

#include "engine/assets/AssetReference.h"
#include "engine/core/Task.h"
#include "engine/scene/Component.h"
#include "game/data/props/ThumbnailData.h"
#include "game/screens/options/CellAssets.h"

namespace Engine {
class RectTransform;
class Sprite;
}  // namespace Engine

namespace Corvane::World {

class CharacterCustomizationState;
class CharacterCustomizationUiResources;
class CharacterOption;
class ColorVariationSet;
class DisplayableOption;
class OptionThumbnailPart;

/// Puts the picture of an option together, and shows it once all its parts have arrived. A load that has been
/// overtaken by another, or whose thumbnail was switched off, changes and reports nothing.
class OptionThumbnail : public Component {
 public:
  /// With whether it is loading.
  using LoadingHandler = std::function<void(bool)>;

  /// The last three may be none. Without an option it has the first colour.
  void InitializeRegularOption(Ref<CharacterCustomizationUiResources> resources, Ref<CharacterOption> optionDefinition,
                               Ref<CharacterCustomizationState> state, Shared<DisplayableOption> option,
                               LoadingHandler onLoadingStateChanged, Shared<AssetLoadThrottler> throttler);
  /// The reference, where it is set, goes before the icon.
  void InitializeNoneOption(Ref<CharacterCustomizationUiResources> resources, Ref<Sprite> noneOptionIcon,
                            AssetReference noneOptionIconReference, Ref<CharacterCustomizationState> state,
                            LoadingHandler onLoadingStateChanged, Shared<AssetLoadThrottler> throttler);

  void UpdateMaterials();
  void GetEffectiveColorVariationData(Ref<ColorVariationSet>& set, int& index) const;

  Ref<CharacterCustomizationUiResources> GetResources() const { return _resources; }
  Ref<CharacterCustomizationState> GetState() const { return _state; }
  Ref<CharacterOption> GetOptionDefinition() const { return _optionDefinition; }
  Shared<DisplayableOption> GetOption() const { return _option; }
  bool IsRecolorable() const { return _recolorable; }
  ReadOnlyList<Ref<OptionThumbnailPart>> GetParts() const { return _parts; }

 protected:
  void Disabled() override { _assets->GiveUp(); }
  void Destroyed() override { _assets->Dispose(); }

 private:
  void SetPivotTransform(Vector2 position, Vector2 size, float scale);
  Task<> LoadAssets();
  Task<> LoadThumbnailParts(std::stop_token token);
  Task<> LoadNoneOptionIcon(std::stop_token token);
  template <class Part>
  Ref<Part> AddPart(Ref<Part> prefab, const std::string& name);
  void DestroyParts();

  Ref<RectTransform> _pivot;

  Ref<CharacterCustomizationUiResources> _resources;
  Ref<CharacterOption> _optionDefinition;
  Ref<CharacterCustomizationState> _state;
  Shared<DisplayableOption> _option;
  Ref<Sprite> _noneOptionIcon;
  AssetReference _noneOptionIconReference;
  bool _recolorable = false;
  LoadingHandler _onLoadingStateChanged;
  const Shared<CellAssets> _assets = MakeShared<CellAssets>();
  List<Ref<OptionThumbnailPart>> _parts;

  FIELDS(Component, _pivot)
};

}  // namespace Corvane::World
