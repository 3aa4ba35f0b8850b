#include "game/Gameplay/lighting/ILightingElement.h"

#include "engine/graphics/Renderer.h"
#include "engine/scene/Transform.h"

namespace Corvane::World {

namespace {

void CollectRenderersToLight(Ref<Transform> root, List<Ref<Renderer>>& renderers) {
  if (const Ref<Renderer> own = root->GetComponent<Renderer>()) renderers.Add(own);
  for (int i = 0; i < root->GetChildCount(); ++i) {
    const Ref<Transform> child = root->GetChild(i);
    if (!child->GetComponent<ILightingElement>()) CollectRenderersToLight(child, renderers);
  }
}

}  // namespace

List<Ref<Renderer>> ILightingElement::GetRenderers(Ref<Transform> root) {
  List<Ref<Renderer>> renderers;
  CollectRenderersToLight(root, renderers);
  return renderers;
}

}  // namespace Corvane::World
