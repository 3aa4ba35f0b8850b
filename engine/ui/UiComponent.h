#pragma once

#include "engine/types/QuickCast.h"
#include "engine/ui/RectTransform.h"

namespace Engine {

/// A component that needs a rectangle: its object gets a RectTransform when it has none.
class UiComponent : public Component {
 public:
  Ref<RectTransform> GetRectTransform() const { return static_cast<RectTransform*>(&_owner->PeekTransform()); }
  Rect GetRect() const { return GetRectTransform()->GetRect(); }

 protected:
  const Type* GetNeededTransform() const override;

  FIELDS(Component)
};

/// The first component of an object that is a T, or null. For the UI's own walks.
template <class T>
T* PeekComponent(const SceneObject& object) {
  for (Component* component : object.PeekComponents().subspan(1)) {
    if (T* found = QuickCast<T>(*component)) return found;
  }
  return nullptr;
}

/// The first enabled component of an object that is a T, or null.
template <class T>
T* PeekEnabled(const SceneObject& object) {
  for (Component* component : object.PeekComponents().subspan(1)) {
    if (T* found = component->IsEnabled() ? QuickCast<T>(*component) : nullptr) return found;
  }
  return nullptr;
}

}  // namespace Engine
