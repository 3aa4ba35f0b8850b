#pragma once

#include "engine/core/Task.h"
#include "game/screens/options/CellAssets.h"
#include "game/screens/options/OptionCell.h"

namespace Engine {
class Image;
class RectTransform;
}  // namespace Engine

namespace Corvane::World {

namespace Builder {
class DisplayableOption;
class DisplayableSubcategory;
}  // namespace Builder

class BuilderPatternOption;
class BuilderSubcategoryElement;
class BuilderTabUiTheme;
class CatalogEntry;
class DraggableOptionElement;
class GameplaySession;
class PropUiPreview;

/// A cell of the builder's panel, and the copy of one that follows the finger out of it. A shown one is named as its
/// option.
class BuilderOptionElement : public OptionCell {
 public:
  static bool GetIsPremiumOption(Shared<Builder::DisplayableOption> option);

  virtual void InitializeAsDraggableElement(Shared<GameplaySession> gameplaySession, Ref<CatalogEntry> definition);
  virtual void InitializeAsRowElement(Shared<GameplaySession> gameplaySession, Ref<BuilderTabUiTheme> uiTheme,
                                      Shared<Builder::DisplayableOption> option, Shared<AssetLoadThrottler> throttler);
  /// How large a copy becomes on its way to the panel's edge, where the prop takes over.
  virtual float GetTargetPropScale() const { return 0.5f; }
  virtual void SetSize(Vector2 size);
  virtual void PlaySpawnAnimation() {}

  void SetVisible(bool visible);
  void RefreshCellView() { UpdateNotificationBadgeVisibility(); }
  void UpdateNotificationBadgeVisibility() { SetNotificationBadgeVisibility(GetShouldShowNotificationBadge()); }

  Ref<DraggableOptionElement> GetDraggableOptionElement() const { return _draggableOptionElement; }
  Ref<BuilderSubcategoryElement> GetSubcategoryElement() const { return _subcategoryElement; }
  Ref<CatalogEntry> GetDefinition() const { return _definition; }
  bool IsVisible() const { return _visible; }
  Ref<RectTransform> GetRectTransform() const;

 protected:
  /// The throttler may be none.
  virtual void InitializeShared(Shared<GameplaySession> gameplaySession, Ref<CatalogEntry> definition,
                                Shared<AssetLoadThrottler> throttler);
  virtual void SetContentVisible(bool visible) = 0;
  void HandleOptionRented() override { UpdateAdButtonVisibility(!_visible || !GetOwner()->IsActiveInHierarchy()); }

 private:
  /// A locked option can be neither dragged nor tapped.
  void UpdateAdButtonVisibility(bool forceDisable);
  bool GetShouldShowNotificationBadge() const;

  Ref<DraggableOptionElement> _draggableOptionElement;
  Ref<BuilderSubcategoryElement> _subcategoryElement;

  Ref<CatalogEntry> _definition;
  Shared<Builder::DisplayableOption> _option;  // none on a copy
  bool _visible = false;

  FIELDS(OptionCell, _draggableOptionElement, _subcategoryElement)
};

class BuilderPropOptionElement : public BuilderOptionElement {
 public:
  /// A wider cell has room for the large button that offers a video.
  static constexpr float BigWatchAdButtonSize = 190;

  void InitializeAsDraggableElement(Shared<GameplaySession> gameplaySession, Ref<CatalogEntry> definition) override;
  void InitializeAsRowElement(Shared<GameplaySession> gameplaySession, Ref<BuilderTabUiTheme> uiTheme,
                              Shared<Builder::DisplayableOption> option, Shared<AssetLoadThrottler> throttler) override;
  float GetTargetPropScale() const override;
  void SetSize(Vector2 size) override;
  void PlaySpawnAnimation() override;

 protected:
  void InitializeShared(Shared<GameplaySession> gameplaySession, Ref<CatalogEntry> definition,
                        Shared<AssetLoadThrottler> throttler) override;
  void SetContentVisible(bool visible) override;

 private:
  Ref<SceneObject> _content;
  Ref<SceneObject> _backgroundObject;
  Ref<Image> _background;
  Ref<PropUiPreview> _propUiPreview;
  Ref<SceneObject> _smallWatchAdView;
  Ref<SceneObject> _bigWatchAdView;
  float _thumbnailRelSize = 1;  // of the cell's shorter side

  FIELDS(BuilderOptionElement, _content, _backgroundObject, _background, _propUiPreview, _smallWatchAdView,
         _bigWatchAdView, _thumbnailRelSize)
};

class BuilderColorOptionElement : public BuilderOptionElement {
 protected:
  void InitializeShared(Shared<GameplaySession> gameplaySession, Ref<CatalogEntry> definition,
                        Shared<AssetLoadThrottler> throttler) override;
  void SetContentVisible(bool visible) override;

 private:
  Ref<SceneObject> _content;
  Ref<Image> _fill;

  FIELDS(BuilderOptionElement, _content, _fill)
};

/// Loads its pattern in the background; the last load wins, and one that fails leaves the loading look.
class BuilderPatternOptionElement : public BuilderOptionElement {
 protected:
  void InitializeShared(Shared<GameplaySession> gameplaySession, Ref<CatalogEntry> definition,
                        Shared<AssetLoadThrottler> throttler) override;
  void SetContentVisible(bool visible) override;
  void Enabled() override { LoadThumbnail(); }
  void Disabled() override;
  void Destroyed() override { _assets->Dispose(); }

 private:
  Task<> LoadThumbnail();

  Ref<SceneObject> _content;
  Ref<Image> _fill;
  Ref<SceneObject> _loadingIndicator;

  const Shared<CellAssets> _assets = MakeShared<CellAssets>();

  FIELDS(BuilderOptionElement, _content, _fill, _loadingIndicator)
};

/// Says where in the list an element's option stands.
class BuilderSubcategoryElement : public Component {
 public:
  Shared<Builder::DisplayableSubcategory> GetSubcategory() const { return _subcategory; }
  /// Among the options of its section.
  int GetSubcategoryEntryIndex() const { return _subcategoryEntryIndex; }
  void Set(Shared<Builder::DisplayableSubcategory> subcategory, int subcategoryEntryIndex);

 private:
  Shared<Builder::DisplayableSubcategory> _subcategory;
  int _subcategoryEntryIndex = 0;

  FIELDS(Component)
};

}  // namespace Corvane::World
