/*
 * Keeps the registered touch layers and asks them in turn which area an object takes or who would
 * get a finger. The static functions go through the layers in the order of `Place` and stop at the
 * first that answers.
 */
#include "engine/run/TouchLayer.h"

#include <map>

namespace Engine {
namespace {

struct TouchLayerFinders {
  TouchLayer::AreaFinder FindArea;
  TouchLayer::ReceiverFinder FindReceiver;
};

// A multimap sorts by `Place` and keeps layers of the same place in the order in which they were
// added.
std::multimap<TouchLayer::Place, TouchLayerFinders>& TouchLayers() {
  static std::multimap<TouchLayer::Place, TouchLayerFinders> layers;
  return layers;
}

}  // namespace

TouchLayer::TouchLayer(Place place, AreaFinder findArea, ReceiverFinder findReceiver) {
  TouchLayers().insert({place, {findArea, findReceiver}});
}

std::optional<Rect> TouchLayer::FindArea(Ref<SceneObject> object) {
  for (const auto& [place, layer] : TouchLayers()) {
    if (const std::optional<Rect> area = layer.FindArea(object)) return area;
  }
  return std::nullopt;
}

Ref<SceneObject> TouchLayer::FindReceiver(Vector2 point) {
  for (const auto& [place, layer] : TouchLayers()) {
    if (const Ref<SceneObject> receiver = layer.FindReceiver(point)) return receiver;
  }
  return nullptr;
}

}  // namespace Engine
