#pragma once

#include <functional>
#include <vector>

#include "engine/core/Event.h"
#include "engine/types/AuthoredEvent.h"
#include "game/Gameplay/touch/ITouchHandler.h"

namespace Engine {
class Camera;
struct Touch;
}  // namespace Engine

namespace Corvane::World {

class GameplaySession;
class MapComponent;

/// The layer of the colliders that only take drops. Fingers don't feel it.
inline constexpr int RaycastSystemLayer = 8;

/// Turns the fingers on a scene into calls of its touch handlers. A finger goes to what is drawn in front of all else
/// under it, and to all that ignore the order; it stays with those until it lifts. Every call is a barrier.
class PlayerTouchManager : public Component {
 public:
  using TouchEvent = Event<Ref<PlayerTouchManager>, Shared<TouchEventData>>;

  /// Before everything else, so that what follows a finger does so in the same frame.
  static constexpr int UpdateOrder = -100;

  /// Once for each touched object. A move is told before its handlers hear of it, all else after.
  TouchEvent OnPointerDown;
  TouchEvent OnPointerMove;
  TouchEvent OnPointerClick;
  TouchEvent OnPointerUp;

  Ref<Camera> GetCamera() const { return _camera; }
  void SetCamera(Ref<Camera> camera) { _camera = camera; }
  /// In its locked part a finger can only scroll.
  Ref<MapComponent> GetMapComponent() const { return _mapComponent; }
  void SetMapComponent(Ref<MapComponent> map) { _mapComponent = map; }

  /// Also those that touch nothing.
  int GetActiveTouchesCount() const { return _fingers.Count(); }
  bool IsTouchOverUi(int fingerId) const;
  /// The object whose handlers would get a finger that went down here now, rather than one that only scrolls.
  Ref<SceneObject> FindTouchedObject(Vector2 screenPosition) const;
  /// What hears a finger that goes down on a collider at that x of the world, if nothing is before it; or none.
  Ref<ITouchHandler> FindHandler(Ref<Collider> collider, float worldX) const;

  /// Lifts all fingers; they are unheard until they go down again. So does disabling, a pause, and losing the focus.
  void EndAllTouches();
  /// Begins a ride with nothing but the place in front: an open tray shuts first.
  static void BeginRide(const GameplaySession& session, std::function<void()> ride);
  /// For a ride that the place shows by itself: until it is over neither fingers nor keys are answered, the camera is
  /// left to it, and the screen hides its buttons. A ride may end after the child has left, and the screen with it.
  static void SetIsRideOn(const GameplaySession& session, bool isOn);
  bool IsRideOn() const { return _isRideOn; }

 protected:
  void Update() override;
  void Disabled() override { EndAllTouches(); }
  void ApplicationPaused(bool isPaused) override;
  void ApplicationFocused(bool isFocused) override { ApplicationPaused(!isFocused); }

 private:
  struct Finger {
    Shared<PointerData> Pointer;
    List<Shared<TouchEventData>> Touches;  // the one in front first
    bool IsNew = true;
    bool IsLifted = false;
  };

  bool CanRideBegin() const;

  struct Hit {
    Ref<ITouchHandler> Handler;
    Ref<Engine::Collider> Collider;
  };

  /// False once it has lifted, or vanished.
  static bool FollowFinger(PointerData& pointer);
  void HandlePointerDown(Shared<Finger> finger);
  void HandlePointerMove(Shared<Finger> finger);
  void HandlePointerUp(Shared<Finger> finger);
  Vector3 ToWorld(Vector2 screenPosition) const;

  /// The one in front last.
  std::vector<Hit> FindHits(Vector2 worldPosition) const;
  static Ref<ITouchHandler> FindEnabledHandler(Ref<Transform> from);
  static Ref<ITouchHandler> PassOverSilent(Ref<ITouchHandler> handler);
  static List<Ref<ITouchHandler>> GetTouchHandlers(Ref<SceneObject> object);

  Ref<Camera> _camera;
  int _touchLayerMask = ~(1 << RaycastSystemLayer);  // of those that the camera sees
  bool _allowTouchOverUi = false;
  AuthoredEvent<> _onRideBegan;
  AuthoredEvent<> _onRideEnded;

  Ref<MapComponent> _mapComponent;
  List<Shared<Finger>> _fingers;       // in the order in which they went down
  std::function<void()> _waitingRide;  // until the tray is shut
  bool _isRideOn = false;              // apart from being enabled, which follows the screens that come and go meanwhile

  FIELDS(Component, _camera, _touchLayerMask, _allowTouchOverUi, _onRideBegan, _onRideEnded)
};

}  // namespace Corvane::World
