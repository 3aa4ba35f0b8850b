#pragma once

// The columns of the strips in a pack's detailed view. Each knows its width and its template, so that a strip is
// measured without making a view.

#include "game/data/shop/IapOfferData.h"
#include "game/screens/shop/details/IapPackDetailedUiResources.h"
#include "game/states/StateAction.h"

namespace Engine {
class Sprite;
}

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

struct IapPackDetailedViewBaseData {
  virtual ~IapPackDetailedViewBaseData() = default;

  virtual float GetWidth() const { return static_cast<float>(UiResources->GetInfoColumnWidth()); }
  virtual Ref<IapPackDetailedViewBase> GetPrefab() const = 0;

  Ref<IapPackDetailedUiResources> UiResources;
  Shared<Enterprise::AssetLoader> AssetLoader;
};

/// The offer's words.
struct IapPackDetailedViewInfoTextData : IapPackDetailedViewBaseData {
  Ref<IapPackDetailedViewBase> GetPrefab() const override { return UiResources->GetDetailedViewInfoText(); }

  Shared<World::IapOfferData> IapOfferData;
};

/// The tile's picture, for a pack that has no others.
struct IapPackDetailedViewImageData : IapPackDetailedViewBaseData {
  Ref<IapPackDetailedViewBase> GetPrefab() const override { return UiResources->GetDetailedViewImage(); }

  Ref<Sprite> Picture;
  Color BackgroundColor;  // all zero leaves the authored one
};

/// Stands for the pictures that are being downloaded.
struct IapPackDetailedViewLoadingCreativeData : IapPackDetailedViewBaseData {
  Ref<IapPackDetailedViewBase> GetPrefab() const override { return UiResources->GetDetailedViewLoadingCreative(); }
};

/// A screenshot; or, with content infos, a picture of things on the pack's colour with their numbers.
struct IapPackDetailedViewCreativeData : IapPackDetailedViewBaseData {
  IapPackDetailedViewCreativeData(Ref<IapPackDetailedUiResources> uiResources, List<ContentInfo> contentInfos,
                                  Ref<Sprite> picture, Engine::Color color);

  float GetWidth() const override;
  Ref<IapPackDetailedViewBase> GetPrefab() const override {
    return UiResources->GetDetailedViewCreativePrefabContainer();
  }
  bool HasContentInfos() const { return !ContentInfos.IsNullOrEmpty(); }
  /// In units of the UI.
  Vector2 GetScaledSize() const;

  List<ContentInfo> ContentInfos;
  Ref<Sprite> Picture;
  Engine::Color Color;
  float ImageScale = 1;  // fits the strip's height, and never enlarges
};

/// The packs in a bundle.
struct IapPackDetailedViewBundleInfoData : IapPackDetailedViewBaseData {
  float GetWidth() const override;
  Ref<IapPackDetailedViewBase> GetPrefab() const override { return UiResources->GetDetailedViewBundleInfo(); }
  int GetTilesPerColumn() const;
  int GetColumnCount() const;

  List<Ref<WorldIapPack>> BundlePacks;
};

/// A column of tiles that can be opened and bought.
struct IapPackDetailedViewOffersData : IapPackDetailedViewBaseData {
  StateAction PackViewClickAction;
  StateAction BuyButtonClickAction;
};

struct IapPackDetailedViewContainingBundleData : IapPackDetailedViewOffersData {
  float GetWidth() const override { return static_cast<float>(UiResources->GetContainingBundleWidth()); }
  Ref<IapPackDetailedViewBase> GetPrefab() const override { return UiResources->GetDetailedViewContainingBundle(); }

  Shared<IapOfferData> BundleOfferData;
};

struct IapPackDetailedViewRelatedIapsData : IapPackDetailedViewOffersData {
  float GetWidth() const override;
  Ref<IapPackDetailedViewBase> GetPrefab() const override { return UiResources->GetDetailedViewRelatedIaps(); }

  List<Shared<IapOfferData>> IapsOfferData;
};

}  // namespace Corvane::World
