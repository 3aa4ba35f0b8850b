#pragma once

#include <vector>

#include "engine/core/Event.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class RectTransform;
}

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class CharacterActionBase;
class CharacterActionButton;
class CharacterActionsAndEmojisComponent;
class CharacterEmojiButton;
class CharacterEmojiEntry;
class CharacterPlacementAction;
class CharacterStandaloneActionsConfig;
class CharacterUiPreview;
class CustomPropUiPreview;
class GameplaySession;
class IPropUiPreview;
class PetUiPreview;
class PropComponent;
class PropUiPreview;
class TalkbackController;
class TalkbackUiComponent;
class TimelineDirector;

/// The panel through which the character that was touched last acts and shows feelings. It has two trays, of which one
/// is open at a time: the big button shows what that one is about, and the small button leads to the other.
class CharacterActionsAndEmojisController : public Component {
 public:
  /// A press of at most so many seconds opens the emojis.
  static constexpr float TapTime = 0.15f;

  /// With the character that it follows now, or none.
  Event<Ref<PropComponent>> OnLastInteractedWithCharacterChanged;

  bool IsCollapsed() const { return _isCollapsed; }

  // For the location's screen

  void Init(Shared<GameplaySession> gameplaySession, Shared<AssetLoader> assetLoader);
  /// Follows nobody until TrySubscribeToPropEvents.
  void OnExit();
  void TrySubscribeToPropEvents();
  void RefreshEmojisView();

  /// It stays away while it follows nobody, or the character tray is open.
  void PlayTransitionIn();
  void PlayTransitionOut();
  void DisableMainFrame();

  void OnBigButtonPressed();
  void OnSmallButtonPressed();
  void StartAction(Ref<CharacterActionBase> action);
  void SetEmoji(Ref<CharacterEmojiEntry> entry);

  /// For its timelines: shows the tray that the big button stands for.
  void SwitchActionsAndEmojiButtons();

 protected:
  void Update() override;

 private:
  // For the analytics.
  static constexpr const char* TrayStateOpenValue = "open";
  static constexpr const char* TrayStateCloseValue = "close";
  static constexpr const char* TrayReasonAutoValue = "auto";
  static constexpr const char* TrayReasonCharacterInteractionValue = "character-interaction";
  static constexpr const char* TrayReasonButtonValue = "button";
  static constexpr const char* NoneObjectId = "none";
  static constexpr const char* NoneCharacterId = "default";

  // Whom it follows
  static Ref<PropComponent> FindClickedCharacter(Ref<PropComponent> prop);
  void HandlePointerDown(Ref<PropComponent> prop);
  void HandlePointerUp(Ref<PropComponent> prop);
  void Follow(Ref<PropComponent> character);
  /// False when it followed nobody.
  bool DropCharacter();
  void LoseCharacter();
  Ref<CharacterActionsAndEmojisComponent> GetFollowedActions() const;
  void UpdateAvailableAvailableActionsAndEmojis(List<Ref<CharacterPlacementAction>> placementActions,
                                                Ref<PropComponent> singleActionHolderProp);

  // Opening and shutting
  void Expand();
  void Collapse();
  void SwitchTrays();
  bool CanOpenByItself() const;
  void OpenActionsTray();
  void OpenEmojisTray();

  // What it shows
  void RefreshActionsAndEmojisView(bool forceStateChanged);
  void HideActions(bool atOnce);
  void RefreshActionButtons();
  void RefreshPreviews();
  /// The one for what offers the actions.
  Ref<IPropUiPreview> GetOfferingPreview() const;
  void SetCorrectButtonsLocations();
  void PlaceOfferingPreview(Ref<Transform> parent, bool isBig) const;
  static void Portray(Ref<CharacterUiPreview> preview, Ref<PropComponent> character);

  // Analytics
  Text GetLastInteractedWithCharacterId() const;
  Text GetCurrentPropWithActionsId() const;
  void PostActionsTray(const char* state, const char* reason, const Text& objectId) const;
  void PostEmojisTray(const char* state, const char* reason) const;
  void PostTrayByButton(bool isActions, const char* state) const;

  Ref<TalkbackController> _talkbackController;
  Ref<TalkbackUiComponent> _talkbackUiComponent;
  Ref<SceneObject> _mainFrame;
  Ref<SceneObject> _smallButton;
  Ref<SceneObject> _actionsTray;
  Ref<SceneObject> _emojisTray;
  Ref<Transform> _smallButtonImageParent;
  Ref<Transform> _bigButtonImageParent;
  float _inactivityTimeout = 10;  // seconds
  Ref<CharacterStandaloneActionsConfig> _standAloneActionsConfig;

  Ref<PropUiPreview> _propUiPreview;
  Ref<CharacterUiPreview> _characterUiPreview;
  Ref<CharacterUiPreview> _babyPropUiPreview;
  Ref<PetUiPreview> _petUiPreview;
  Ref<CustomPropUiPreview> _customPropUiPreview;
  Vector3 _propUiPreviewAnchoredPositionBig;
  Vector3 _propUiPreviewAnchoredPositionSmall;
  Vector3 _propUiPreviewScale{1, 1, 1};
  Vector3 _petUiPreviewScaleBig{1, 1, 1};
  Vector3 _petUiPreviewScaleSmall{1, 1, 1};
  Vector3 _customPropUiPreviewScaleBig{1, 1, 1};
  Vector3 _customPropUiPreviewScaleSmall{1, 1, 1};
  Vector3 _characterUiPreviewAnchoredPositionBig;
  Vector3 _characterUiPreviewAnchoredPositionSmall;
  Vector3 _characterUiPreviewScaleBig{1, 1, 1};
  Vector3 _characterUiPreviewScaleSmall{1, 1, 1};

  // A tray's picture is as wide as its default width and all its buttons.
  Ref<CharacterActionButton> _actionButtonPreset;
  Ref<Transform> _actionButtonsHolder;
  Ref<RectTransform> _actionsTrayImageTransform;
  float _trayImageDefaultWidth = 130;
  float _trayDefaultHeight = 99;
  float _actionButtonWidth = 128;
  Ref<CharacterEmojiButton> _emojiButtonPreset;
  Ref<Transform> _emojiButtonsHolder;
  Ref<RectTransform> _emojiTrayImageTransform;
  float _emojiTrayImageDefaultWidth = 130;
  float _emojiTrayDefaultHeight = 99;
  float _emojiButtonWidth = 119;

  Ref<TimelineDirector> _transitionIn;
  Ref<TimelineDirector> _transitionOut;
  Ref<TimelineDirector> _collapseUiTimeline;
  Ref<TimelineDirector> _expandUiTimeline;
  Ref<TimelineDirector> _switchTrayTimeline;

  Shared<GameplaySession> _currentGameplaySession;
  std::vector<Connection> _propEvents;
  Connection _availableActionsChanged;
  Ref<PropComponent> _lastInteractedWithCharacter;
  Ref<PropComponent> _potentialClickLastInteractedWithCharacter;  // under the last finger that went down
  double _potentialClickTime = 0;
  Ref<PropComponent> _currentPropWithActions;  // none unless it alone offers all of them
  List<Ref<CharacterActionBase>> _availableActions;
  List<Ref<CharacterActionButton>> _instantiatedActionButtons;
  List<Ref<CharacterEmojiButton>> _instantiatedEmojiButtons;
  bool _isEnabled = true;
  bool _isCollapsed = false;
  bool _isBigButtonActions = false;
  bool _areActionsAvailable = false;
  float _elapsedTimeSinceLastUse = 0;

  FIELDS(Component, _talkbackController, _talkbackUiComponent, _mainFrame, _smallButton, _actionsTray, _emojisTray,
         _smallButtonImageParent, _bigButtonImageParent, _inactivityTimeout, _standAloneActionsConfig, _propUiPreview,
         _characterUiPreview, _babyPropUiPreview, _petUiPreview, _customPropUiPreview,
         _propUiPreviewAnchoredPositionBig, _propUiPreviewAnchoredPositionSmall, _propUiPreviewScale,
         _petUiPreviewScaleBig, _petUiPreviewScaleSmall, _customPropUiPreviewScaleBig, _customPropUiPreviewScaleSmall,
         _characterUiPreviewAnchoredPositionBig, _characterUiPreviewAnchoredPositionSmall, _characterUiPreviewScaleBig,
         _characterUiPreviewScaleSmall, _actionButtonPreset, _actionButtonsHolder, _actionsTrayImageTransform,
         _trayImageDefaultWidth, _trayDefaultHeight, _actionButtonWidth, _emojiButtonPreset, _emojiButtonsHolder,
         _emojiTrayImageTransform, _emojiTrayImageDefaultWidth, _emojiTrayDefaultHeight, _emojiButtonWidth,
         _transitionIn, _transitionOut, _collapseUiTimeline, _expandUiTimeline, _switchTrayTimeline)
};

/// For the developer menu: the panel of the location that is being played, or none.
class DebugCharacterActionControllerHelper {
 public:
  static Ref<CharacterActionsAndEmojisController> Instance() { return _instance; }
  static void SetCharacterActionController(Ref<CharacterActionsAndEmojisController> panel) { _instance = panel; }
  static void UnsetCharacterActionController() { _instance = nullptr; }

 private:
  static inline Ref<CharacterActionsAndEmojisController> _instance;
};

}  // namespace Corvane::World
