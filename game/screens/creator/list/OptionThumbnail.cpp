#include "game/screens/creator/list/OptionThumbnail.h"

#include "engine/assets/AssetReference.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Template.h"
#include "engine/ui/RectTransform.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/props/ThumbnailData.h"
#include "game/platform/assets/AssetLoadThrottler.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/platform/assets/AssetManager.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationUiResources.h"
#include "game/screens/creator/list/OptionThumbnailPart.h"
#include "game/screens/creator/tabs/Displayables.h"
#include "game/shell/startup/ManagerSystem.h"

namespace Corvane::World {

void OptionThumbnail::InitializeRegularOption(Ref<CharacterCustomizationUiResources> resources,
                                              Ref<CharacterOption> optionDefinition,
                                              Ref<CharacterCustomizationState> state, Shared<DisplayableOption> option,
                                              LoadingHandler onLoadingStateChanged,
                                              Shared<AssetLoadThrottler> throttler) {
  _resources = resources;
  _optionDefinition = optionDefinition;
  _state = state;
  _option = option;
  _noneOptionIcon = nullptr;
  _noneOptionIconReference = {};
  _recolorable = optionDefinition->GetColorVariationSet() != nullptr;
  _onLoadingStateChanged = std::move(onLoadingStateChanged);
  _throttler = throttler;

  const ThumbnailData& data = optionDefinition->GetThumbnailData();
  SetPivotTransform(data.GetOffset(), data.GetSize(), data.GetScale());
  LoadAssets();
}

void OptionThumbnail::InitializeNoneOption(Ref<CharacterCustomizationUiResources> resources, Ref<Sprite> noneOptionIcon,
                                           AssetReference noneOptionIconReference,
                                           Ref<CharacterCustomizationState> state, LoadingHandler onLoadingStateChanged,
                                           Shared<AssetLoadThrottler> throttler) {
  _resources = resources;
  _optionDefinition = nullptr;
  _state = state;
  _option = nullptr;
  _noneOptionIcon = noneOptionIcon;
  _noneOptionIconReference = noneOptionIconReference;
  _recolorable = false;
  _onLoadingStateChanged = std::move(onLoadingStateChanged);
  _throttler = throttler;
  LoadAssets();
}

void OptionThumbnail::Destroyed() {
  _cts.request_stop();
  if (_assetLoader) std::exchange(_assetLoader, nullptr)->Dispose();
}

void OptionThumbnail::UpdateMaterials() {
  for (const Ref<OptionThumbnailPart> part : _parts) part->UpdateMaterial();
}

void OptionThumbnail::GetEffectiveColorVariationData(Ref<ColorVariationSet>& set, int& index) const {
  if (_option) return _option->GetEffectiveColorVariationData(set, index);
  set = _optionDefinition->GetColorVariationSet();
  index = 0;
}

void OptionThumbnail::SetPivotTransform(Vector2 position, Vector2 size, float scale) {
  _pivot->SetAnchoredPosition(position);
  _pivot->SetSizeDelta(size);
  _pivot->SetLocalScale({scale, scale, 1});
}

// Loading

void OptionThumbnail::GiveUpLoads() {
  // The token first: the load that the loader cancels must find that it isn't wanted any more.
  std::exchange(_cts, std::stop_source()).request_stop();
  if (_assetLoader) _assetLoader->UnloadAllAndCancelAsyncLoads();
}

template <class T>
Task<Ref<T>> OptionThumbnail::Load(AssetReference reference, std::stop_token token) {
  // Waiting takes a frame for each picture, in which the cell would be blank.
  if (ManagerSystem::GetAssetManager()->IsAtHand(reference)) co_return _assetLoader->Load<T>(reference);

  while (true) {
    try {
      const Task<Ref<T>> loading =
          _throttler ? _throttler->LoadAsync<T>(_assetLoader, reference, token) : _assetLoader->LoadAsync<T>(reference);
      const Ref<T> asset = co_await loading;
      ThrowIfCancelled(token);
      co_return asset;
    } catch (const OperationCancelled&) {
      // Thumbnails share pictures, and one that gives a load up ends it for all who wait: those ask again.
      ThrowIfCancelled(token);
    }
  }
}

template <class Part>
Ref<Part> OptionThumbnail::AddPart(Ref<Part> prefab, const std::string& name) {
  const Ref<Part> part = Instantiate(prefab, Ref<Transform>(_pivot));
  part->GetOwner()->SetName(name);
  _parts.Add(part);
  return part;
}

void OptionThumbnail::DestroyParts() {
  for (const Ref<OptionThumbnailPart> part : _parts) {
    part->GetOwner()->SetActive(false);
    Destroy(part->GetOwner());
  }
  _parts.Clear();
}

Task<> OptionThumbnail::LoadAssets() {
  GiveUpLoads();
  if (!_assetLoader) _assetLoader = MakeShared<AssetLoader>(ManagerSystem::GetAssetManager());
  const std::stop_token token = _cts.get_token();

  if (_onLoadingStateChanged) _onLoadingStateChanged(true);
  _pivot->GetOwner()->SetActive(false);
  DestroyParts();
  try {
    const Task<> loading = _optionDefinition ? LoadThumbnailParts(token) : LoadNoneOptionIcon(token);
    co_await loading;
  } catch (const Error&) {
    // What has come is shown without the rest.
  }
  if (!IsAlive() || token.stop_requested()) co_return;

  _pivot->GetOwner()->SetActive(true);
  if (_onLoadingStateChanged) _onLoadingStateChanged(false);
}

Task<> OptionThumbnail::LoadThumbnailParts(std::stop_token token) {
  const ReadOnlyList<ThumbnailPart> parts = _optionDefinition->GetThumbnailData().GetParts();
  for (int i = 0; i < parts.Count(); ++i) {
    const ThumbnailPart part = parts[i];
    const bool recolorable = !part.GetDisableRecoloring();

    if (part.GetSpriteReference().RuntimeKeyIsValid()) {
      const Task<Ref<Sprite>> loading = Load<Sprite>(part.GetSpriteReference(), token);
      const Ref<Sprite> sprite = co_await loading;
      AddPart(_resources->GetSpriteOptionThumbnailPart(), sprite->GetName())
          ->Initialize(this, sprite, recolorable, part.HasGradient(), part.GetPosition(), part.GetPivot(),
                       part.GetZRotation());
    } else if (part.GetMeshReference().RuntimeKeyIsValid()) {
      const Task<Ref<Mesh>> loading = Load<Mesh>(part.GetMeshReference(), token);
      const Ref<Mesh> mesh = co_await loading;
      AddPart(_resources->GetMeshOptionThumbnailPart(), mesh->GetName())
          ->Initialize(this, mesh, part.GetSkinPart(), recolorable, part.GetPosition(), part.GetPivot(),
                       part.GetZRotation());
    }
  }
}

Task<> OptionThumbnail::LoadNoneOptionIcon(std::stop_token token) {
  if (_noneOptionIconReference.RuntimeKeyIsValid()) {
    const Task<Ref<Sprite>> loading = Load<Sprite>(_noneOptionIconReference, token);
    _noneOptionIcon = co_await loading;
  }

  SetPivotTransform({}, _noneOptionIcon ? _noneOptionIcon->GetRect().GetSize() : Vector2(), 1);
  if (!_noneOptionIcon) co_return;
  AddPart(_resources->GetSpriteOptionThumbnailPart(), _noneOptionIcon->GetName())
      ->Initialize(this, _noneOptionIcon, false, false, {}, {0.5f, 0.5f}, 0);
}

REGISTER(OptionThumbnail)

}  // namespace Corvane::World
