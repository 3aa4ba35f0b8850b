#pragma once

#include <concepts>
#include <cstdint>

#include "engine/scene/SceneObject.h"

namespace Engine {

// False for a class that overrides the callback, also where the override isn't public.
template <class T>
concept InheritsFixedUpdate = std::same_as<decltype(&T::FixedUpdate), void (Component::*)()>;
template <class T>
concept InheritsUpdate = std::same_as<decltype(&T::Update), void (Component::*)()>;
template <class T>
concept InheritsLateUpdate = std::same_as<decltype(&T::LateUpdate), void (Component::*)()>;

/// A piece of behaviour on a scene object. An error in a callback ends that call alone; a component may switch off or
/// destroy itself, or anything else, in any of them.
class Component : public SceneElement {
 public:
  /// A class that declares a lower number gets its callbacks of every frame earlier. Within one number the order is
  /// that of creation.
  static constexpr int UpdateOrder = 0;

  const Type& GetType() const { return *_type; }

  bool IsEnabled() const { return _enabled; }
  void SetEnabled(bool enabled);
  /// Between `Enabled` and `Disabled`: it is enabled, and its object is active through all parents.
  bool IsActiveAndEnabled() const { return _isRunning; }
  /// Counts up in the order in which components were made.
  uint64_t GetCreationNumber() const { return _creationNumber; }

  /// For whoever has written fields by their names, as an animation does.
  void NotifyFieldsChanged();

  // The callbacks of every frame are public here only so that FindCallbacks can tell them from overrides.
  virtual void FixedUpdate() {}
  virtual void Update() {}
  virtual void LateUpdate() {}

  template <class T>
  static FrameCallbacks FindCallbacks() {
    return {.IsComponent = true,
            .HasFixedUpdate = !InheritsFixedUpdate<T>,
            .HasUpdate = !InheritsUpdate<T>,
            .HasLateUpdate = !InheritsLateUpdate<T>,
            .Order = T::UpdateOrder};
  }

 protected:
  /// Once, when the object is active for the first time, whether or not this is enabled.
  virtual void Created() {}
  virtual void Enabled() {}
  /// Once, before the first `Update`.
  virtual void Started() {}
  virtual void Disabled() {}
  /// Once, and only after `Created`.
  virtual void Destroyed() {}
  virtual void ApplicationPaused(bool /*isPaused*/) {}
  virtual void ApplicationFocused(bool /*isFocused*/) {}
  /// The object, or one above it, has another parent.
  virtual void ParentChanged() {}
  /// A child came, went or changed its place.
  virtual void ChildrenChanged() {}

  /// The fields were written from outside: by content, as a copy, or by an animation. Also comes in templates and
  /// before `Created`, so it looks after this component only. An error in it stops the bake.
  virtual void FieldsChanged() {}
  /// For settings that a copy takes along although they are no fields. The original is of the same class.
  virtual void Copied(const Component& /*original*/) {}
  /// The kind of transform that takes the place of a plain one when this is added; null when any will do.
  virtual const Type* GetNeededTransform() const { return nullptr; }

 private:
  friend class Scene;
  friend class SceneObject;
  friend class Template;
  friend class TreeCopier;
  friend class UpdateLoop;

  virtual Transform* AsTransform() { return nullptr; }

  void Adopt(SceneObject& owner, const Type& type);
  /// Says whichever of `Created`, `Enabled` and `Disabled` is due. Harmless when none is, or the component is gone.
  void Sync();
  /// Runs a callback of a component that has been created and is not ending.
  void Tell(void (Component::*callback)());
  void TellDestroyed();
  void End() override;

  bool _enabled = true;

  bool _isCreated = false;
  bool _isRunning = false;
  bool _isStarted = false;
  bool _isEnding = false;
  bool _isDestroyed = false;
  uint8_t _updateLists = 0;  // a bit for each list of the UpdateLoop that holds it
  const Type* _type = nullptr;
  uint64_t _creationNumber = 0;

  FIELDS(SceneElement, _enabled)
};

}  // namespace Engine
