// How veil, sign, dividers and offers follow the boundary while the camera scrolls.

#include "game/screens/locks/LockedSceneOverlayComponent.h"

#include <algorithm>
#include <cmath>

#include "engine/graphics/Camera.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/controls/PointerEvents.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/presentation/widgets/UiUtils.h"
#include "game/screens/gameplay/GameplayState.h"

namespace Corvane::World {
namespace {

/// Each is an offset from the rectangle's anchor, so a right one is negative inside.
struct OverlayEdge {
  // Only x changes, so the vertical offsets set elsewhere survive. A right value of -200 ends the
  // rectangle 200 units before its right anchor.
  static void SetLeft(Ref<RectTransform> rect, float x) { rect->SetOffsetMin({x, rect->GetOffsetMin().y}); }
  static void SetRight(Ref<RectTransform> rect, float x) { rect->SetOffsetMax({x, rect->GetOffsetMax().y}); }
};

}  // namespace

// Puts the panel on the locked side. Every mode but Left docks it on the right, a full lock
// included. Pivot and anchors share that side, so an anchored x of 0 is flush with the edge, and a
// height delta of 0 stretches the panel over its parent's height.
void LockedSceneOverlayComponent::AnchorOfferPanel(LockedPart mode) {
  const bool isLeft = mode == LockedPart::Left;
  const float side = isLeft ? 0 : 1;
  const Ref<RectTransform> panel = _iapContainerRectTransform;
  panel->SetPivot({side, 0.5f});
  panel->SetAnchors({side, 0}, {side, 1});
  panel->SetSizeDelta({panel->GetSizeDelta().x, 0});
  // The background reaches past the panel on its outer side only, left for a left panel and right
  // for a right one.
  OverlayEdge::SetLeft(_iapContainerBackgroundRectTransform, isLeft ? -PanelOverhang : 0);
  OverlayEdge::SetRight(_iapContainerBackgroundRectTransform, isLeft ? 0 : PanelOverhang);

  _leftSideOpenButton->GetOwner()->SetActive(isLeft);
  _rightSideOpenButton->GetOwner()->SetActive(!isLeft);
  (isLeft ? _leftSideOpenButton : _rightSideOpenButton)->SetStateAction(_onIapOfferPressedAction);

  // At a boundary it is placed every frame.
  if (mode == LockedPart::All || mode == LockedPart::ContextualShop)
    panel->SetAnchoredPosition({-GetSafeAreaInset(LockedPart::Right), 0});
  // The buttons end where the panel begins.
  if (mode == LockedPart::All) SetButtonInsets(0, panel->GetSize().x);
}

void LockedSceneOverlayComponent::AdjustLockedOverlayElementsPosition() {
  if (!GetMap()) return;

  // Comes first, because CoverRightPart reads the dividers' new positions through
  // GetFirstDividerX.
  PlaceDividers();
  const std::optional<LockedPart> mode = GetMode();
  PlaceSignRow(mode);
  // Beside the offers, which may come and go.
  if (mode == LockedPart::All) OverlayEdge::SetRight(_lockContainerTransform, -GetActivePanelWidth());
  if (mode != LockedPart::Left && mode != LockedPart::Right) return;

  const std::optional<float> boundaryX = ToCanvasX(GetMap()->GetLockedPartXThreshold());
  // Without a usable position the veil and the offers stay where they were last placed.
  if (!boundaryX) return;

  const Ref<RectTransform> offers =
      GetShouldShowSubscription() ? _subscriptionUiContainerTransform : _iapPackViewContainerTransform;
  mode == LockedPart::Left ? CoverLeftPart(*boundaryX, offers) : CoverRightPart(*boundaryX, offers);
}

/// The screen's own buttons, and the one that ends a film, leave only the middle of the top free. A sign that follows
/// the boundary, or makes room for the offers, stands anywhere.
void LockedSceneOverlayComponent::PlaceSignRow(std::optional<LockedPart> mode) {
  const Ref<RectTransform> safe = _safeAreaRectTransform;
  // The top of the safe area as an offset from the top of the canvas: with a height of 1000, an
  // upper anchor of 0.95 and no offset it is -50.
  const float safeTop = safe->GetOffsetMax().y - (1 - safe->GetAnchorMax().y) * _canvasTransform->GetSize().y;
  const bool isInTheMiddle = mode == LockedPart::All && GetActivePanelWidth() == 0;
  _lockRowTransform->SetAnchoredPosition({0, isInTheMiddle ? TopRowY : safeTop + LowRowY});
}

void LockedSceneOverlayComponent::PlaceDividers() {
  const List<Ref<Transform>> boundaries = GetMap()->GetNextAdSectionRentLockedThresholdLocators();
  UiUtils::ResizeElementListNoForceInit(_adSectionDividerRectTransformList, boundaries.Count(),
                                        _adSectionDividerRectTransform,
                                        _adSectionDividerRectTransform->GetParent().As<RectTransform>());
  for (int i = 0; i < boundaries.Count(); ++i) {
    const Ref<RectTransform> divider = _adSectionDividerRectTransformList[i];
    const std::optional<float> x = ToCanvasX(boundaries[i]->GetPosition().x);
    // A divider that cannot be placed is hidden, and GetFirstDividerX then skips its old position.
    divider->GetOwner()->SetActive(x.has_value());
    if (x) divider->SetAnchoredPosition({*x, 0});
  }
}

/// From the canvas's middle; beyond its right end without one.
float LockedSceneOverlayComponent::GetFirstDividerX() const {
  float first = _canvasTransform->GetSize().x;
  for (const Ref<RectTransform>& divider : _adSectionDividerRectTransformList) {
    if (divider->GetOwner()->IsActive()) first = std::min(first, divider->GetAnchoredPosition().x);
  }
  return first;
}

// Veils everything left of the boundary. With a width of 1000, a boundary at 100 and an EdgeMargin
// of, say, 50, open is 400 and edge is -450, so the veil ends at 550 from the left, 50 short of
// the boundary at 600. The margin shrinks along with a small open part, so the veil meets the
// canvas edge without a jump.
void LockedSceneOverlayComponent::CoverLeftPart(float boundaryX, Ref<RectTransform> offers) {
  const float width = _canvasTransform->GetSize().x, room = GetMinCanvasWidth(), offset = GetMap()->GetUiLockedOffset();
  const float open = std::max(width / 2 - boundaryX, 0.0f);
  const float edge = -(open + std::min(open, EdgeMargin));  // from the right

  OverlayEdge::SetRight(_backgroundTransform, edge);
  _backgroundLeftEdgeTransform->SetAnchoredPosition({0, 0});
  _backgroundRightEdgeTransform->SetAnchoredPosition({edge, 0});
  OverlayEdge::SetRight(_lockContainerTransform, edge);
  OverlayEdge::SetRight(offers, edge - offset);
  // When there is too little room, the left end moves outwards by what is lacking, so the offers
  // slide off the canvas instead of being squeezed.
  OverlayEdge::SetLeft(offers, offset - std::max(room - (width + edge - offset), 0.0f));

  const Ref<RectTransform> panel = _iapContainerRectTransform;
  const float reach = edge + width + EdgeMargin;
  // In the example above reach is 600, the boundary itself. A panel 300 wide then rests at the
  // safe area's inset. Once reach falls to 200 it stands at -100, pushed out to the left so that
  // its right end stays at the boundary.
  panel->SetAnchoredPosition({-std::max(panel->GetSize().x - reach, -GetSafeAreaInset(LockedPart::Left)), 0});
  // The part of the panel that is in view, which the buttons keep clear of: 300 and 200 in those
  // two cases, and 0 for a hidden panel.
  const float inset = std::clamp(reach, 0.0f, GetActivePanelWidth());
  SetButtonInsets(inset, 0);
  // The sign may overlap the panel rather than become narrower than MinSignWidth.
  OverlayEdge::SetLeft(_lockContainerTransform, std::min(edge + width - MinSignWidth, inset));
  // Hides the bottom buttons while the veil is wider than the threshold: 1000 - 450 = 550 hides
  // them at a threshold of 300 but not at 600.
  TryChangeUiVisibility(GetBottomUiThreshold() - edge < width);
}

// The same idea from the other side, with edge counted from the left. With a width of 1000, a
// boundary at 100 and a margin of 50, open is 600 and the veil begins at 650.
void LockedSceneOverlayComponent::CoverRightPart(float boundaryX, Ref<RectTransform> offers) {
  const float width = _canvasTransform->GetSize().x, room = GetMinCanvasWidth(), offset = GetMap()->GetUiLockedOffset();
  const float open = std::max(boundaryX + width / 2, 0.0f);
  const float edge = open + std::min(open, EdgeMargin);  // from the left

  OverlayEdge::SetLeft(_backgroundTransform, edge);
  _backgroundLeftEdgeTransform->SetAnchoredPosition({edge, 0});
  _backgroundRightEdgeTransform->SetAnchoredPosition({0, 0});
  OverlayEdge::SetLeft(_lockContainerTransform, edge);
  OverlayEdge::SetLeft(offers, edge - offset);
  OverlayEdge::SetRight(offers, offset + std::max(room - (width - edge - offset), 0.0f));

  const Ref<RectTransform> panel = _iapContainerRectTransform;
  const float reach = width - edge + EdgeMargin;
  panel->SetAnchoredPosition({std::max(-GetSafeAreaInset(LockedPart::Right), panel->GetSize().x - reach), 0});
  const float inset = std::clamp(reach, 0.0f, GetActivePanelWidth());
  SetButtonInsets(0, inset);
  // A video opens only the first section, so its button stands there as long as that has room for it.
  const float divider = GetFirstDividerX() - width / 2, signRight = edge - width + MinSignWidth;
  // Both values count from the right end. With a width of 1000, edge 650, a MinSignWidth of 200
  // and no panel, signRight is -150. A divider at 400 from the middle gives -100, and the sign
  // ends there. One at 300 gives -200, which leaves too little room, so the sign takes the whole
  // veiled part.
  const float right = divider < signRight ? -inset : std::min(divider, -inset);
  // Keeps the minimum width here as well: a panel of 300 asks for -300, but the sign ends at -150
  // and overlaps it.
  OverlayEdge::SetRight(_lockContainerTransform, std::max(signRight, right));
  TryChangeUiVisibility(GetBottomUiThreshold() + edge < width);
}

/// From the canvas's middle. None while the window has no size.
std::optional<float> LockedSceneOverlayComponent::ToCanvasX(float worldX) const {
  // Only x is used from the result, so the height of the point is simply 0.
  const Vector2 onScreen = _gameplaySession->GetWorldCamera()->WorldToScreenPoint(Vector2(worldX, 0));
  const float x = ScreenToLocalPoint(_canvasTransform, onScreen, _uiCamera).x;
  return std::isfinite(x) ? std::optional(x) : std::nullopt;
}

float LockedSceneOverlayComponent::GetSafeAreaInset(LockedPart side) const {
  const Ref<RectTransform> safe = _safeAreaRectTransform;
  const float width = _canvasTransform->GetSize().x;
  // Both sides give a positive distance inwards. With a width of 1000, a right anchor of 0.98 and
  // an offset of -10, the right inset is 20 + 10 = 30.
  return side == LockedPart::Left ? safe->GetAnchorMin().x * width + safe->GetOffsetMin().x
                                  : (1 - safe->GetAnchorMax().x) * width - safe->GetOffsetMax().x;
}

float LockedSceneOverlayComponent::GetBottomUiThreshold() const {
  return GetMap()->GetOverrideBottomUiVisibilityThreshold() ? GetMap()->GetBottomUiVisibilityThreshold()
                                                            : _closeCharacterTrayThreshold;
}

float LockedSceneOverlayComponent::GetActivePanelWidth() const {
  return _iapContainerRectTransform->GetOwner()->IsActive() ? _iapContainerRectTransform->GetSize().x : 0;
}

// Takes both insets as distances inwards, so the right one is negated for the offset.
void LockedSceneOverlayComponent::SetButtonInsets(float left, float right) {
  OverlayEdge::SetLeft(_buttonsRectTransform, left);
  OverlayEdge::SetRight(_buttonsRectTransform, -right);
}

void LockedSceneOverlayComponent::TryChangeUiVisibility(bool hide) {
  // This is asked each time the boundary is placed, so an unchanged wish ends here.
  if (!_gameplayState->CanSetBottomUiActive() || hide == _uiCurrentlyHidden) return;
  // Over an open tray the buttons wait until it has shut.
  if (!hide && _gameplaySession->IsCharacterTrayActive()) return;

  // Recorded only when it is carried out, so a wish to show the buttons that an open tray held
  // back is tried again on the next call.
  _uiCurrentlyHidden = hide;
  _gameplayState->SetBottomUiActive(!hide);
}

}  // namespace Corvane::World
