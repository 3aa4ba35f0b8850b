#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Label;
}

namespace Corvane::World {

class TimelineDirectorHelper;

/// A short notice that ends itself with its animation.
class Toast : public Component {
 public:
  void Show(const Text& message);

 private:
  Ref<Label> _label;
  Ref<TimelineDirectorHelper> _animationHelper;

  Connection _completed;

  FIELDS(Component, _label, _animationHelper)
};

/// Shows one notice at a time: a new one takes over the one that is still there.
class ToastManager : public Component {
 public:
  void ShowToast(const Text& message);

 private:
  Ref<Toast> _toastPrefab;

  Ref<Toast> _toast;

  FIELDS(Component, _toastPrefab)
};

}  // namespace Corvane::World
