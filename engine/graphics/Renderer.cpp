/*
 * Decides which material a renderer draws with and hands it on with the transform, properties and
 * clip. Its own material goes before the shared one wherever something is drawn or queued. The
 * renderer owns that copy, so it unloads it when it ends or gets another shared material; shared
 * and appended ones are left alone.
 */
#include "engine/graphics/Renderer.h"

#include <algorithm>

#include "engine/graphics/Camera.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Material.h"
#include "engine/scene/Transform.h"

namespace Engine {

Renderer::~Renderer() { GiveUpOwnMaterial(); }

void Renderer::SetSharedMaterial(Ref<Material> material) {
  // Without this, the material would be unloaded below and then kept as the shared one.
  if (_ownMaterial && material == _ownMaterial) return;

  GiveUpOwnMaterial();
  _material = material;
}

Ref<Material> Renderer::GetMaterial() {
  if (!_ownMaterial) _ownMaterial = _material ? _material->Clone() : Material::Create();
  return _ownMaterial;
}

void Renderer::RemoveAppendedMaterial(Ref<Material> material) {
  const auto found = std::find(_appendedMaterials.rbegin(), _appendedMaterials.rend(), material);
  // The base of a reverse iterator lies one place behind its element, hence the step: in A, B, A
  // the search stops at the last A, and this erases index 2.
  if (found != _appendedMaterials.rend()) _appendedMaterials.erase(std::next(found).base());
}

bool Renderer::IsVisible() const {
  if (!IsActiveAndEnabled()) return false;

  for (Ref<Camera> camera : Camera::GetAll()) {
    if (IsSeenBy(*camera)) return true;
  }
  return false;
}

int Renderer::GetRenderQueue() const {
  const Ref<Material> material = GetDrawnMaterial();
  return material ? material->GetRenderQueue() : RenderQueue::Blended;
}

void Renderer::Copied(const Component& original) {
  const auto& other = static_cast<const Renderer&>(original);
  // A clone, because each renderer unloads its own material and two can't share one.
  if (other._ownMaterial) _ownMaterial = other._ownMaterial->Clone();
  _properties = other._properties;
}

Drawing Renderer::BeginDrawing() const {
  return {.ToWorld = GetOwner()->PeekTransform().GetLocalToWorld(),
          .Look = GetDrawnMaterial(),
          .FurtherLooks = _appendedMaterials,
          .Properties = &_properties,
          .Clip = _clip};
}

void Renderer::GiveUpOwnMaterial() {
  if (_ownMaterial) _ownMaterial->Unload();
}

REGISTER(Renderer)

}  // namespace Engine
