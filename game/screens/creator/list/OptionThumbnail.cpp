/*
 * Builds an option's picture from sprite and mesh parts that load one after another, or from a
 * single icon for the "none" choice. Each initialiser stores its inputs and ends in LoadAssets,
 * which hides the pivot, removes the old parts, waits for the new ones and shows the pivot again.
 * The stop token from _assets ties each load to its own start, so that a stopped one neither shows
 * the pivot nor reports. Recolourable parts come back to GetEffectiveColorVariationData for their
 * colour.
 */
#include "game/screens/creator/list/OptionThumbnail.h"

#include "engine/assets/AssetReference.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Template.h"
#include "engine/ui/RectTransform.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/props/ThumbnailData.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationUiResources.h"
#include "game/screens/creator/list/OptionThumbnailPart.h"
#include "game/screens/creator/tabs/Displayables.h"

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
  // Each initialiser also resets the fields of the other, because the thumbnail is reused and
  // LoadAssets chooses its way by whether _optionDefinition is set.
  _noneOptionIcon = nullptr;
  _noneOptionIconReference = {};
  _recolorable = optionDefinition->GetColorVariationSet() != nullptr;
  // Handler and throttler must be in place before LoadAssets, which reports the start of loading
  // at once.
  _onLoadingStateChanged = std::move(onLoadingStateChanged);
  _assets->SetThrottler(throttler);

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
  _assets->SetThrottler(throttler);
  LoadAssets();
}

void OptionThumbnail::UpdateMaterials() {
  // During a load this reaches just the parts that have come. A later one takes the colour that is
  // current when it is set up.
  for (const Ref<OptionThumbnailPart> part : _parts) part->UpdateMaterial();
}

void OptionThumbnail::GetEffectiveColorVariationData(Ref<ColorVariationSet>& set, int& index) const {
  // An option answers with its effective colour; without one the definition's own set is used at
  // index 0. The definition must be set in that case. The "none" thumbnail has neither, but its
  // parts are not recolourable and so do not ask.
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

template <class Part>
Ref<Part> OptionThumbnail::AddPart(Ref<Part> prefab, const std::string& name) {
  const Ref<Part> part = Instantiate(prefab, Ref<Transform>(_pivot));
  part->GetOwner()->SetName(name);
  _parts.Add(part);
  return part;
}

void OptionThumbnail::DestroyParts() {
  for (const Ref<OptionThumbnailPart> part : _parts) {
    // Switched off first, so that an old part is out of sight even if its removal takes effect
    // later.
    part->GetOwner()->SetActive(false);
    Destroy(part->GetOwner());
  }
  _parts.Clear();
}

Task<> OptionThumbnail::LoadAssets() {
  const std::stop_token token = _assets->Begin();
  if (_onLoadingStateChanged) _onLoadingStateChanged(true);
  // Hidden until the end, so that a picture with, say, one of its three parts is not seen.
  _pivot->GetOwner()->SetActive(false);
  DestroyParts();
  try {
    const Task<> loading = _optionDefinition ? LoadThumbnailParts(token) : LoadNoneOptionIcon(token);
    co_await loading;
  } catch (const Error&) {
    // What has come is shown without the rest.
  }
  // IsAlive is tested first, as the thumbnail may be gone after the wait. A stopped load leaves
  // pivot and handler alone, since they may by now belong to the load that overtook it.
  if (!IsAlive() || token.stop_requested()) co_return;

  _pivot->GetOwner()->SetActive(true);
  if (_onLoadingStateChanged) _onLoadingStateChanged(false);
}

Task<> OptionThumbnail::LoadThumbnailParts(std::stop_token token) {
  const ReadOnlyList<ThumbnailPart> parts = _optionDefinition->GetThumbnailData().GetParts();
  for (int i = 0; i < parts.Count(); ++i) {
    // A copy, so that the values are still there after the wait for the asset.
    const ThumbnailPart part = parts[i];
    const bool recolorable = !part.GetDisableRecoloring();

    // A sprite goes before a mesh where both are set, and a part with neither is passed over. Each
    // asset is awaited before the next is asked for, which keeps _parts in the order of the data.
    // If the second of four fails, the exception ends the loop and only the first is shown.
    if (part.GetSpriteReference().RuntimeKeyIsValid()) {
      const Task<Ref<Sprite>> loading = _assets->Load<Sprite>(part.GetSpriteReference(), token);
      const Ref<Sprite> sprite = co_await loading;
      AddPart(_resources->GetSpriteOptionThumbnailPart(), sprite->GetName())
          ->Initialize(this, sprite, recolorable, part.HasGradient(), part.GetPosition(), part.GetPivot(),
                       part.GetZRotation());
    } else if (part.GetMeshReference().RuntimeKeyIsValid()) {
      const Task<Ref<Mesh>> loading = _assets->Load<Mesh>(part.GetMeshReference(), token);
      const Ref<Mesh> mesh = co_await loading;
      AddPart(_resources->GetMeshOptionThumbnailPart(), mesh->GetName())
          ->Initialize(this, mesh, part.GetSkinPart(), recolorable, part.GetPosition(), part.GetPivot(),
                       part.GetZRotation());
    }
  }
}

Task<> OptionThumbnail::LoadNoneOptionIcon(std::stop_token token) {
  if (_noneOptionIconReference.RuntimeKeyIsValid()) {
    const Task<Ref<Sprite>> loading = _assets->Load<Sprite>(_noneOptionIconReference, token);
    _noneOptionIcon = co_await loading;
  }

  // Replaces the offset and scale an earlier option may have left. A 64 by 48 icon gives a pivot
  // of 64 by 48 at scale 1; without an icon no part is added.
  SetPivotTransform({}, _noneOptionIcon ? _noneOptionIcon->GetRect().GetSize() : Vector2(), 1);
  if (!_noneOptionIcon) co_return;
  AddPart(_resources->GetSpriteOptionThumbnailPart(), _noneOptionIcon->GetName())
      ->Initialize(this, _noneOptionIcon, false, false, {}, {0.5f, 0.5f}, 0);
}

REGISTER(OptionThumbnail)

}  // namespace Corvane::World
