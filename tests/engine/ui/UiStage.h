#pragma once

#include <string>
#include <vector>

#include "engine/input/Input.h"
#include "engine/ui/UiComponent.h"
#include "engine/ui/controls/PointerHandlers.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"

namespace Testing {

/// A screen of 1000 by 600 pixels, and on it a canvas named "Canvas" of as many units, with these children. Its camera
/// stands away from the origin, as those of the game's screens do.
Engine::Ref<Engine::SceneObject> BuildCanvas(std::string_view children);

/// Of the one object of that name, active or not.
template <class T>
Engine::Ref<T> Named(std::string_view path) {
  return Engine::Scene::FindAll(path, Engine::Inactive::Include).First()->RequireComponent<T>();
}

/// "x y width height" of an object on the screen, in whole pixels from the bottom left.
std::string PlaceOf(std::string_view path);

// Each of these lets the frames pass that it needs.
int Press(Engine::Vector2 point);
void Move(int finger, Engine::Vector2 point);
void Lift(int finger);
void Tap(Engine::Vector2 point);
/// In so many even steps, without lifting.
void Slide(int finger, Engine::Vector2 way, int frames);

/// Notes the presses and clicks of its object as "down Name".
class PressSpy : public Engine::UiComponent, public Engine::IPressHandler, public Engine::IClickHandler {
 public:
  /// What all spies have heard since the last call, joined by commas.
  static std::string TakeHeard();
  static void Note(const Component& spy, const char* what, const Engine::PointerEvent& event);

  void OnPointerDown(const Engine::PointerEvent& event) override { Note(*this, "down", event); }
  void OnPointerUp(const Engine::PointerEvent& event) override { Note(*this, "up", event); }
  void OnPointerMove(const Engine::PointerEvent& event) override { Note(*this, "move", event); }
  void OnPointerExit(const Engine::PointerEvent& event) override { Note(*this, "exit", event); }
  void OnPointerClick(const Engine::PointerEvent& event) override { Note(*this, "click", event); }

  FIELDS(UiComponent)
};

/// Notes the drags of its object, for PressSpy::TakeHeard.
class DragSpy : public Engine::UiComponent, public Engine::IDragHandler {
 public:
  void OnBeginDrag(const Engine::PointerEvent& event) override { PressSpy::Note(*this, "begin", event); }
  void OnDrag(const Engine::PointerEvent& event) override { PressSpy::Note(*this, "drag", event); }
  void OnEndDrag(const Engine::PointerEvent& event) override { PressSpy::Note(*this, "end", event); }

  FIELDS(UiComponent)
};

}  // namespace Testing
