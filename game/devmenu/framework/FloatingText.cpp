/*
 * Runs short messages that rise and fade, and reuses their objects. DisplayText takes an item from
 * the pool or makes one, starts its timer and puts it in the active list. UpdateFloatingText has
 * to follow once a frame, as it moves the items and returns finished ones to the pool. The canvas
 * is switched on with a message and off when the active list runs empty.
 */
#include "game/devmenu/framework/FloatingText.h"

#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"

namespace Corvane::DeveloperMenu {

void DeveloperMenuAnimationTimer::Start(float timerDuration, float timerDelay, Callback updateCallback) {
  _callback = std::move(updateCallback);
  Restart(timerDuration, timerDelay);
}

void DeveloperMenuAnimationTimer::Restart(float timerDuration, float timerDelay) {
  _delay = timerDelay;
  _timer = 0;
  _duration = timerDuration;
  _isPlaying = true;
}

void DeveloperMenuAnimationTimer::Update(float deltaTime) {
  if (!_isPlaying) return;
  // The frame that uses up the delay still reports nothing, and its excess isn't carried over:
  // with a delay of 0.05 and frames of 0.02, three updates are silent and the fourth reports 0.
  if (_delay > 0) {
    _delay -= deltaTime;
    return;
  }
  // Cleared before the callback, so one that calls Restart leaves the timer running. As _timer is
  // capped at the duration, the last report is exactly 1: a duration of 0.1 with frames of 0.04
  // gives 0, 0.4, 0.8, 1.
  if (_timer >= _duration) _isPlaying = false;
  if (_callback) _callback(_timer / _duration);
  _timer = std::min(_timer + deltaTime, _duration);
}

void FloatingTextItem::DisplayText(Vector2 spawnAnchoredPosition, const Text& newText, Color textColor,
                                   float newAnimationDuration, bool isAnimated) {
  _originalAnchoredPosition = spawnAnchoredPosition;
  GetOwner()->SetActive(true);
  _text->SetColor(textColor);
  _text->SetText(newText);
  // A pooled item may still have the alpha of its last fade, and Show doesn't touch it for an
  // unanimated message.
  _canvasGroup->SetAlpha(1);
  GetRectTransform()->SetAnchoredPosition(spawnAnchoredPosition);
  _timer.Start(newAnimationDuration, [this, isAnimated](float progress) { Show(progress, isAnimated); });
}

void FloatingTextItem::Show(float progress, bool isAnimated) {
  if (isAnimated) {
    const float way = std::clamp(_animationCurve.Evaluate(progress), 0.0f, 1.0f);
    GetRectTransform()->SetAnchoredPosition(_originalAnchoredPosition + Vector2(0, Rise * way));
    _canvasGroup->SetAlpha(_alphaAnimationCurve.Evaluate(progress));
  }
  // The timer stops in the same update that reports 1, so the item is hidden and pooled in one
  // frame.
  if (progress >= 1) GetOwner()->SetActive(false);
}

void FloatingTextItem::UpdateFloatingTextItem() { _timer.Update(Clock::GetUnscaledDeltaTime()); }

void DeveloperMenuFloatingTextComponent::Created() { _floatingTextCanvas->GetOwner()->SetActive(false); }

void DeveloperMenuFloatingTextComponent::DisplayText(const Text& text, const Style& style) {
  const Ref<FloatingTextItem> usual = _floatingTextItemTemplate;
  const Ref<FloatingTextItem> item = TakeItem();
  item->DisplayText(style.SpawnAnchoredPosition.value_or(usual->GetRectTransform()->GetAnchoredPosition()), text,
                    style.TextColor.value_or(usual->GetText()->GetColor()),
                    style.Duration.value_or(usual->GetAnimationDuration()), style.IsAnimated);
  _activeFloatingTextItems.Add(item);
  _floatingTextCanvas->GetOwner()->SetActive(true);
}

Ref<FloatingTextItem> DeveloperMenuFloatingTextComponent::TakeItem() {
  if (_floatingTextItemPool.IsEmpty()) {
    return Instantiate(_floatingTextItemTemplate, _floatingTextCanvas->GetTransform());
  }
  const Ref<FloatingTextItem> item = _floatingTextItemPool.Last();
  _floatingTextItemPool.RemoveAt(_floatingTextItemPool.Count() - 1);
  return item;
}

void DeveloperMenuFloatingTextComponent::UpdateFloatingText() {
  if (_activeFloatingTextItems.IsEmpty()) return;

  // Backwards, because finished items are removed on the way, which shifts just the places already
  // visited.
  for (const Ref<FloatingTextItem> item : _activeFloatingTextItems.Backwards()) {
    item->UpdateFloatingTextItem();
    if (item->IsPlaying()) continue;
    _floatingTextItemPool.Add(item);
    _activeFloatingTextItems.Remove(item);
  }
  if (_activeFloatingTextItems.IsEmpty()) _floatingTextCanvas->GetOwner()->SetActive(false);
}

REGISTER(FloatingTextItem)
REGISTER(DeveloperMenuFloatingTextComponent)

}  // namespace Corvane::DeveloperMenu
