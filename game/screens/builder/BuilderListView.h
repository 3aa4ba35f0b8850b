/*
 * Declares the list that the builder's tabs share, which doubles as the place where adapters look
 * up resources, the drag delegate and the session. Some of its fields are authored, and Initialize
 * supplies the others.
 */
#pragma once

#include "game/screens/builder/drag/DraggableOptionElement.h"
#include "game/screens/options/TabbedListView.h"

namespace Corvane::World {

class BuilderTabUiTheme;
class BuilderUiResources;
class GameplaySession;
class IapPackUiResources;

/// The panel's one list.
class BuilderListView : public TabbedListView {
 public:
  void Initialize(Ref<BuilderUiResources> uiResources, Ref<Camera> uiCamera,
                  Ref<IDraggableOptionElementDelegate> draggableOptionElementDelegate,
                  Shared<GameplaySession> gameplaySession, Shared<AssetLoadThrottler> throttler);
  void ApplyTheme(Ref<BuilderTabUiTheme> uiTheme);
  void SetInteractable(bool interactable);

  Ref<BuilderUiResources> GetUiResources() const { return _uiResources; }
  Ref<IDraggableOptionElementDelegate> GetDraggableOptionElementDelegate() const {
    return _draggableOptionElementDelegate;
  }
  // The list does not keep the session alive: once that is gone this returns null, so callers have
  // to check.
  Shared<GameplaySession> GetGameplaySession() const { return _gameplaySession.Lock(); }
  /// The width that a row of cells may fill.
  float GetAvailableOptionsRowWidth() const { return _availableOptionsRowWidth; }
  Ref<IapPackUiResources> GetIapPackUiResources() const { return _iapPackUiResources; }
  // Both row heights are whole numbers; the pack adapter returns them as float cell sizes.
  int GetIapRowHeight() const { return _iapRowHeight; }
  int GetStaticIapRowHeight() const { return _staticIapRowHeight; }

 protected:
  void HandleScrollViewPositionChanged() override;

 private:
  // These four are listed in FIELDS and have no setter here, unlike the three below, which
  // Initialize fills.
  float _availableOptionsRowWidth = 0;
  Ref<IapPackUiResources> _iapPackUiResources;
  int _iapRowHeight = 0;
  int _staticIapRowHeight = 0;

  Ref<BuilderUiResources> _uiResources;
  Ref<IDraggableOptionElementDelegate> _draggableOptionElementDelegate;
  Weak<GameplaySession> _gameplaySession;

  FIELDS(TabbedListView, _availableOptionsRowWidth, _iapPackUiResources, _iapRowHeight, _staticIapRowHeight)
};

}  // namespace Corvane::World
