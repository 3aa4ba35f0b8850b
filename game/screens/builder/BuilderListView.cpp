/*
 * Gives the builder's tabs one scrolling list and keeps its edge shadows matched to the scroll
 * position. Initialize stores what adapters and cells later ask the list for, then hands the
 * camera and the throttler to the base class.
 */
#include "game/screens/builder/BuilderListView.h"

#include "engine/graphics/Camera.h"
#include "engine/ui/RectMask.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/builder/BuilderCategory.h"
#include "game/platform/assets/AssetLoadThrottler.h"
#include "game/presentation/widgets/ScrollRectExtended.h"
#include "game/presentation/widgets/UiUtils.h"
#include "game/screens/builder/BuilderUiResources.h"
#include "game/screens/shop/tiles/IapPackUiResources.h"

namespace Corvane::World {

void BuilderListView::Initialize(Ref<BuilderUiResources> uiResources, Ref<Camera> uiCamera,
                                 Ref<IDraggableOptionElementDelegate> draggableOptionElementDelegate,
                                 Shared<GameplaySession> gameplaySession, Shared<AssetLoadThrottler> throttler) {
  _uiResources = uiResources;
  _draggableOptionElementDelegate = draggableOptionElementDelegate;
  _gameplaySession = gameplaySession;
  // Runs last, so base code that asks for the resources or the session already finds them.
  InitializeInternal(uiCamera, std::move(throttler));
}

void BuilderListView::ApplyTheme(Ref<BuilderTabUiTheme> uiTheme) { SetScrollShadowColor(uiTheme->GetGradientColor()); }

void BuilderListView::SetInteractable(bool interactable) { GetScrollRect()->SetInteractable(interactable); }

void BuilderListView::HandleScrollViewPositionChanged() {
  // The base class handles the new position first; the shadows are then worked out from the scroll
  // rect.
  TabbedListView::HandleScrollViewPositionChanged();
  bool top = false, bottom = false;
  UiUtils::GetShouldShowVerticalScrollShadows(GetScrollRect(), top, bottom);
  // An edge without hidden content gets its falloff moved out of sight.
  UiUtils::MoveVerticalFalloffOffscreen(GetRectMask(), top, bottom);
}

REGISTER(BuilderListView)

}  // namespace Corvane::World
