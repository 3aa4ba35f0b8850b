#pragma once

#include <functional>
#include <optional>

#include "engine/math/Color.h"
#include "engine/math/Curve.h"
#include "engine/ui/UiComponent.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Canvas;
class CanvasGroup;
class Label;
}  // namespace Engine

namespace Corvane::DeveloperMenu {

/// Reports how far it has run, from 0 to 1: after each frame what it was at the frame's beginning.
class DeveloperMenuAnimationTimer {
 public:
  using Callback = std::function<void(float progress)>;

  /// Both times are in seconds. The duration is above 0.
  void Start(float timerDuration, float timerDelay, Callback updateCallback);
  void Start(float timerDuration, Callback updateCallback) { Start(timerDuration, 0, std::move(updateCallback)); }
  /// With the same callback.
  void Restart(float timerDuration, float timerDelay = 0);
  bool IsPlaying() const { return _isPlaying; }

  /// Once a frame.
  void Update(float deltaTime);

 private:
  float _delay = 0;
  float _timer = 0;
  float _duration = 1;
  bool _isPlaying = false;
  Callback _callback;
};

/// One message of the floating texts.
class FloatingTextItem : public UiComponent {
 public:
  float GetAnimationDuration() const { return _animationDuration; }
  Ref<Label> GetText() const { return _text; }

  void DisplayText(Vector2 spawnAnchoredPosition, const Text& newText, Color textColor, float newAnimationDuration,
                   bool isAnimated);
  void UpdateFloatingTextItem();
  bool IsPlaying() const { return _timer.IsPlaying(); }

 private:
  static constexpr float Rise = 600;  // units

  void Show(float progress, bool isAnimated);

  Ref<Label> _text;
  Ref<CanvasGroup> _canvasGroup;
  float _animationDuration = 1.5f;  // seconds, for whoever doesn't say
  Curve _animationCurve;            // of the rise
  Curve _alphaAnimationCurve;

  DeveloperMenuAnimationTimer _timer;
  Vector2 _originalAnchoredPosition;

  FIELDS(UiComponent, _text, _canvasGroup, _animationDuration, _animationCurve, _alphaAnimationCurve)
};

/// Short messages that rise over the screen and fade.
class DeveloperMenuFloatingTextComponent : public Component {
 public:
  /// What is left out is as in the template.
  struct Style {
    std::optional<Color> TextColor = {};
    std::optional<float> Duration = {};  // seconds
    std::optional<Vector2> SpawnAnchoredPosition = {};
    bool IsAnimated = true;
  };

  void DisplayText(const Text& text) { DisplayText(text, {}); }
  void DisplayText(const Text& text, const Style& style);

  /// Once a frame, also while the menu is hidden.
  void UpdateFloatingText();

 protected:
  void Created() override;

 private:
  Ref<FloatingTextItem> TakeItem();

  Ref<Canvas> _floatingTextCanvas;  // its object is active while a message shows
  Ref<FloatingTextItem> _floatingTextItemTemplate;

  List<Ref<FloatingTextItem>> _floatingTextItemPool;     // the one that ended last is taken first
  List<Ref<FloatingTextItem>> _activeFloatingTextItems;  // the oldest first

  FIELDS(Component, _floatingTextCanvas, _floatingTextItemTemplate)
};

}  // namespace Corvane::DeveloperMenu
