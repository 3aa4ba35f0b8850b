/*
 * Draws the cells that offer a prop, a colour or a pattern in the builder, both as rows of the
 * list and as the copy that is dragged. Both ways in call the virtual InitializeShared, where each
 * kind sets up its picture. A row also carries a displayable option, from which its lock and badge
 * follow. The lock and dragging exclude each other, and UpdateAdButtonVisibility switches them
 * together. Cells are reused, so whatever belonged to the last option has to be cleared.
 */
#include "game/screens/builder/BuilderOptionElement.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "game/Gameplay/maps/LevelEditorHelper.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/builder/BuilderPaintingOption.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/screens/actions/previews/PropUiPreview.h"
#include "game/screens/builder/Displayables.h"
#include "game/screens/builder/drag/DraggableOptionElement.h"

namespace Corvane::World {

void BuilderOptionElement::InitializeAsDraggableElement(Shared<GameplaySession> gameplaySession,
                                                        Ref<CatalogEntry> definition) {
  // The dragged copy passes no throttler and sets no option, so its lock, badge and labels are
  // switched off outright.
  InitializeShared(gameplaySession, definition, nullptr);
  UpdateAdButtonVisibility(true);
  SetNotificationBadgeVisibility(false);
  SetLevelEditorLabelVisibility(false, false);
}

void BuilderOptionElement::InitializeAsRowElement(Shared<GameplaySession> gameplaySession, Ref<BuilderTabUiTheme>,
                                                  Shared<Builder::DisplayableOption> option,
                                                  Shared<AssetLoadThrottler> throttler) {
  // Set before the updates below, which read the option for the lock and the badge.
  _option = option;
  GetOwner()->SetName(*option->GetDefinition()->GetId());
  InitializeShared(gameplaySession, option->GetDefinition(), throttler);
  UpdateAdButtonVisibility(true);  // the offer for its last option ends first
  UpdateAdButtonVisibility(false);
  UpdateNotificationBadgeVisibility();
  UpdateLevelEditorLabels(option->GetDefinition());
}

// The base keeps just the definition. Overrides call it first, because later steps such as
// LoadThumbnail read it back through GetDefinition.
void BuilderOptionElement::InitializeShared(Shared<GameplaySession>, Ref<CatalogEntry> definition,
                                            Shared<AssetLoadThrottler>) {
  _definition = definition;
}

Ref<RectTransform> BuilderOptionElement::GetRectTransform() const { return GetTransform().Cast<RectTransform>(); }

void BuilderOptionElement::SetSize(Vector2 size) { GetRectTransform()->SetSize(size); }

void BuilderOptionElement::SetVisible(bool visible) {
  _visible = visible;
  SetContentVisible(visible);
  // Showing needs no more than the content; the lock and the dragging are set when the cell is
  // initialized as a row.
  if (visible) return;

  GetOwner()->SetName("Unused");
  UpdateAdButtonVisibility(true);
  // Has to follow the line above, which removes the lock and thereby enables dragging. An unused
  // cell must not be draggable.
  _draggableOptionElement->SetEnabled(false);
}

void BuilderOptionElement::UpdateAdButtonVisibility(bool forceDisable) {
  // Locked only if video ads are on and the option is neither rented nor bought. With ads off, or
  // without an option, the cell is free to drag.
  const bool isLocked = !forceDisable && _option && GameVideoAdManager::AreVideoAdsEnabled() && !_option->IsRented() &&
                        !_option->IsBought();
  // A null definition takes the lock away.
  ShowLock(isLocked ? _definition : nullptr);
  _draggableOptionElement->SetEnabled(!isLocked);
}

bool BuilderOptionElement::GetShouldShowNotificationBadge() const {
  // No badges while the level editor is active, nor on a cell without an option.
  return !LevelEditorHelper::IsActive() && _option && _option->HasNotificationBadge();
}

bool BuilderOptionElement::GetIsPremiumOption(Shared<Builder::DisplayableOption> option) {
  // No option counts as not premium.
  return option && IapUtils::GetIsPremiumOption(option->GetDefinition());
}

// A prop

void BuilderPropOptionElement::InitializeAsDraggableElement(Shared<GameplaySession> gameplaySession,
                                                            Ref<CatalogEntry> definition) {
  // The base goes first: it sets up the preview through InitializeShared before the outline is
  // turned off.
  BuilderOptionElement::InitializeAsDraggableElement(gameplaySession, definition);
  _propUiPreview->SetOutlineEnabled(false);
  _backgroundObject->SetActive(false);
}

void BuilderPropOptionElement::InitializeAsRowElement(Shared<GameplaySession> gameplaySession,
                                                      Ref<BuilderTabUiTheme> uiTheme,
                                                      Shared<Builder::DisplayableOption> option,
                                                      Shared<AssetLoadThrottler> throttler) {
  BuilderOptionElement::InitializeAsRowElement(gameplaySession, uiTheme, option, throttler);
  _background->SetColor(uiTheme->GetOptionBackgroundColor());
}

void BuilderPropOptionElement::InitializeShared(Shared<GameplaySession> gameplaySession, Ref<CatalogEntry> definition,
                                                Shared<AssetLoadThrottler> throttler) {
  BuilderOptionElement::InitializeShared(gameplaySession, definition, throttler);
  // The cell must have its size by now. The shorter side counts: a cell of 200 by 150 with a
  // relative size of 0.8 gives a preview of 120.
  const Vector2 size = GetRectTransform()->GetSize();
  _propUiPreview->Initialize(gameplaySession, definition.Cast<PropCatalogEntry>(),
                             _thumbnailRelSize * std::min(size.x, size.y), throttler);
}

float BuilderPropOptionElement::GetTargetPropScale() const {
  constexpr float pointsInUnit = 100;
  // The prop's size in points against the cell's, taking the larger ratio. Bounds of 2 by 1 and a
  // relative size of 0.8 make 160 by 80 points; in a cell of 200 by 200 that is 0.8 and 0.4, so
  // 0.8. Neither side of the cell may be zero.
  const Vector2 size = GetDefinition().Cast<PropCatalogEntry>()->GetBoundsSize() * pointsInUnit * _thumbnailRelSize;
  const Vector2 scale = size / GetRectTransform()->GetSize();
  return std::max(scale.x, scale.y);
}

void BuilderPropOptionElement::SetSize(Vector2 size) {
  BuilderOptionElement::SetSize(size);
  // Only the width counts, and a width equal to the limit still gets the small view.
  const bool isBig = size.x > BigWatchAdButtonSize;
  _bigWatchAdView->SetActive(isBig);
  _smallWatchAdView->SetActive(!isBig);
}

void BuilderPropOptionElement::PlaySpawnAnimation() { _propUiPreview->PlaySpawnAnimation(); }

void BuilderPropOptionElement::SetContentVisible(bool visible) { _content->SetActive(visible); }

// A colour

void BuilderColorOptionElement::InitializeShared(Shared<GameplaySession> gameplaySession, Ref<CatalogEntry> definition,
                                                 Shared<AssetLoadThrottler> throttler) {
  BuilderOptionElement::InitializeShared(gameplaySession, definition, throttler);
  _fill->SetColor(definition.Cast<BuilderColorOption>()->GetColor());
}

void BuilderColorOptionElement::SetContentVisible(bool visible) { _content->SetActive(visible); }

// A pattern

void BuilderPatternOptionElement::InitializeShared(Shared<GameplaySession> gameplaySession,
                                                   Ref<CatalogEntry> definition, Shared<AssetLoadThrottler> throttler) {
  BuilderOptionElement::InitializeShared(gameplaySession, definition, throttler);
  _assets->SetThrottler(throttler);
  // The task is not awaited, so the cell is set up without waiting for its picture.
  LoadThumbnail();
}

void BuilderPatternOptionElement::SetContentVisible(bool visible) { _content->SetActive(visible); }

void BuilderPatternOptionElement::Disabled() {
  BuilderOptionElement::Disabled();
  // A cell that is switched off no longer needs its picture, so the loading is given up.
  _assets->GiveUp();
}

Task<> BuilderPatternOptionElement::LoadThumbnail() {
  if (!GetDefinition()) co_return;

  const std::stop_token token = _assets->Begin();
  _loadingIndicator->SetActive(true);
  // The reused cell may still hold the last pattern. It is taken off before the load, so that it
  // does not stand for the new option meanwhile.
  _fill->SetEnabled(false);
  _fill->SetSprite(nullptr);
  try {
    const Task<Ref<Sprite>> loading =
        _assets->Load<Sprite>(GetDefinition().Cast<BuilderPatternOption>()->GetPatternReference(), token);
    // If this throws an Error, the lines after it are skipped: the fill stays off, the loading
    // indicator stays on, and the error goes no further.
    const Ref<Sprite> pattern = co_await loading;
    _fill->SetSprite(pattern);
    _fill->SetEnabled(true);
    _loadingIndicator->SetActive(false);
  } catch (const Error&) {
    // A missing picture is no reason to disturb the list.
  }
}

void BuilderSubcategoryElement::Set(Shared<Builder::DisplayableSubcategory> subcategory, int subcategoryEntryIndex) {
  _subcategory = subcategory;
  _subcategoryEntryIndex = subcategoryEntryIndex;
}

REGISTER(BuilderPropOptionElement)
REGISTER(BuilderColorOptionElement)
REGISTER(BuilderPatternOptionElement)
REGISTER(BuilderOptionElement)
REGISTER(BuilderSubcategoryElement)

}  // namespace Corvane::World
