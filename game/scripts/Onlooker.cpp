/*
 * Measures how much of a prop can be seen and touched, by filming it into a picture of 36 by 36
 * points. LookAt has Aim scroll the place and frame the prop, then FilmAll compares pictures of
 * different layers, and last a finger is tried at each point that shows. Camera and film are
 * shared by these steps, so Aim must come before Film. The layers are put back before the fingers
 * are tried.
 */
#include "game/scripts/Onlooker.h"

#include <algorithm>
#include <ranges>

#include "engine/device/Window.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Renderer.h"
#include "engine/ui/controls/PointerEvents.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"

namespace Corvane::World {
namespace {

constexpr int LayerOfWatched = 12, LayerOfHolders = 13;

/// Puts what is drawn of props on a layer of its own for as long as it lives.
class Apart {
 public:
  void Put(const List<Ref<Renderer>>& renderers, int layer) {
    for (const Ref<Renderer> renderer : renderers) {
      const Ref<SceneObject> object = renderer->GetOwner();
      _layers.emplace_back(object, object->GetLayer());
      object->SetLayer(layer);
    }
  }
  ~Apart() {
    // Backwards, because an object with two renderers is listed twice: from layer 5 it is noted
    // with 5, then with 12, and only the reverse order ends at 5.
    for (const auto& [object, layer] : _layers | std::views::reverse) object->SetLayer(layer);
  }

 private:
  std::vector<std::pair<Ref<SceneObject>, int>> _layers;
};

/// Without what else rests on it.
List<Ref<Renderer>> FindRenderersOf(Ref<PropComponent> prop) {
  List<Ref<Renderer>> renderers = prop->GetComponentsInChildren<Renderer>();
  // The nearest prop above a renderer owns it. Without this the watched prop, itself below its
  // holder, would move to the holders' layer and drop out of the picture.
  renderers.RemoveAll([&](const Ref<Renderer>& each) { return each->GetComponentInParent<PropComponent>() != prop; });
  return renderers;
}

}  // namespace

Onlooker::Onlooker(Shared<GameplaySession> session) : _session(session) {
  _camera = SceneObject::Create("Onlooker")->AddComponent<Camera>();
  // Disabled, it draws only when Film calls Render. The clear background leaves alpha 0 beside the
  // prop, which FindDrawn relies on.
  _camera->SetEnabled(false);
  _camera->SetBackgroundColor(Color::Clear);
  _film = RenderTexture::Create(Side, Side);
  _camera->SetTargetTexture(_film);
}

Onlooker::~Onlooker() {
  if (_camera) Destroy(_camera->GetOwner());
}

Glimpse Onlooker::LookAt(Ref<PropComponent> prop) {
  Glimpse glimpse;
  // With nothing drawn the counts stay zero, and IsEnough holds for that, as 0 >= 0.
  if (!Aim(prop)) return glimpse;

  const Views views = FilmAll(prop);
  for (int point = 0; point < Side * Side; ++point) {
    if (!views.IsDrawn[point]) continue;
    ++glimpse.Whole;
    glimpse.Held += views.IsHeld[point];
    glimpse.Beyond += !views.IsReached[point];
    if (!views.IsShown[point]) continue;
    ++glimpse.Shown;
    // Point 75 is column 3 of row 2, since 75 = 2 * 36 + 3, and its middle is 3.5, 2.5.
    const Vector2 pixel = Vector2(point % Side, point / Side) + 0.5f;
    const Ref<SceneObject> taker = FindTaker(_camera->ScreenToWorldPoint(pixel));
    const bool isTaken = taker && taker->GetTransform()->IsChildOf(prop->GetTransform());
    // Each miss overwrites Taker, even with none, so the last one stays.
    isTaken ? void(++glimpse.Taken) : void(glimpse.Taker = taker);
  }
  return glimpse;
}

Onlooker::Views Onlooker::FilmAll(Ref<PropComponent> prop) {
  Apart apart;
  apart.Put(prop->GetComponentsInChildren<Renderer>(), LayerOfWatched);
  const int all = _session->GetWorldCamera()->GetLayers();
  const Pixels alone = Film(1 << LayerOfWatched);
  const Points reached = FindReached();
  // IsShown has to be filmed here, while the holders are still on their own layers.
  Views views = {FindDrawn(alone), reached, FindShown(alone, all) & reached, {}};

  const Ref<PropComponent> place = _session->GetGroundSurface()->GetProp();
  Ref<PropComponent> holder = prop->GetParentProp();
  if (holder == place) return views;
  if (holder->IsMovableByUser()) views.IsHeld = views.IsDrawn & reached;  // it comes along
  if (views.IsHeld.any()) return views;
  // Holders go at every level below the place, so that neither a box nor the cupboard around it
  // hides what is in the box.
  for (; holder && holder != place; holder = holder->GetParentProp())
    apart.Put(FindRenderersOf(holder), LayerOfHolders);
  views.IsHeld = FindShown(alone, all & ~(1 << LayerOfHolders)) & reached;
  return views;
}

Onlooker::Points Onlooker::FindDrawn(const Pixels& alone) {
  constexpr float solid = 0.5f;  // a shadow isn't
  return FindPoints([&](int x, int y) { return alone.Get(x, y).A >= solid; });
}

/// Beyond the ends of a place a child never sees.
Onlooker::Points Onlooker::FindReached() const {
  const Bounds room = _session->GetMap()->GetCameraDragComponent()->GetBounds();
  const Rect picture = Rect::FromMinMax(room.GetMin(), room.GetMax());
  return FindPoints([&](int x, int y) { return picture.Contains(_camera->ScreenToWorldPoint(Vector2(x, y) + 0.5f)); });
}

/// The points at which the prop changes the picture, or looks as it does alone: before another of its kind it changes
/// nothing.
Onlooker::Points Onlooker::FindShown(const Pixels& alone, int layers) {
  // A point covered by something else looks the same in both pictures but unlike the prop alone,
  // so it fails both tests.
  const Pixels with = Film(layers | 1 << LayerOfWatched), without = Film(layers & ~(1 << LayerOfWatched));
  return FindPoints([&](int x, int y) {
    return !AreAlike(with.Get(x, y), without.Get(x, y)) || AreAlike(with.Get(x, y), alone.Get(x, y));
  });
}

template <class Test>
Onlooker::Points Onlooker::FindPoints(Test test) {
  Points points;
  for (int point = 0; point < Side * Side; ++point) points[point] = test(point % Side, point / Side);
  return points;
}

bool Onlooker::Aim(Ref<PropComponent> prop) {
  std::optional<Bounds> drawn;
  for (const Ref<Renderer> renderer : prop->GetComponentsInChildren<Renderer>()) {
    if (!renderer->IsActiveAndEnabled()) continue;
    if (drawn)
      drawn->Encapsulate(renderer->GetBounds());
    else
      drawn = renderer->GetBounds();
  }
  if (!drawn) return false;
  _session->GetMap()->GetCameraDragComponent()->ScrollTo(drawn->Center.x);
  _camera->GetTransform()->SetPosition(drawn->Center);
  // Both values are half sizes and the film is square, so the larger extent fits all: extents of 3
  // by 1 give 6 units across, 6 points to a unit.
  _camera->SetOrthographicSize(std::max(drawn->Extents.x, drawn->Extents.y));
  return true;
}

Pixels Onlooker::Film(int layers) {
  _camera->SetLayers(layers);
  _camera->Render();
  return _film->ReadPixels();
}

Ref<SceneObject> Onlooker::FindTaker(Vector2 place) const {
  const Vector2 finger = _session->GetWorldCamera()->WorldToScreenPoint(place);
  // Outside the window no finger can land, so such a point counts as shown but not as taken.
  if (!Rect::FromMinMax({}, Window::GetSize()).Contains(finger)) return nullptr;
  const Ref<SceneObject> button = PointerEvents::FindTopmost(finger);
  return button ? button : _session->GetTouchManager()->FindTouchedObject(finger);
}

}  // namespace Corvane::World
