#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/core/Shared.h"
#include "engine/graphics/Camera.h"
#include "game/util/Namespaces.h"

namespace Corvane::CustomRenderPipeline {

/// Something that is drawn along with a camera. What a hook adds to the list is painted at that point of the picture;
/// nothing has reached the target before OnPostRender, so a hook may draw into other targets meanwhile.
class CustomRenderPass : public SharedObject {
 public:
  using Registry = OrderedMap<Ref<Camera>, List<Shared<CustomRenderPass>>>;

  /// After the camera's other passes. One pass may serve several cameras, but each only once.
  static void AddCustomRenderPass(Ref<Camera> camera, const Shared<CustomRenderPass>& passToAdd);
  /// From every camera. Its owner disposes it.
  static void RemoveCustomRenderPass(const Shared<CustomRenderPass>& customRenderPass);
  /// Only cameras that have passes.
  static const Registry& GetCustomRenderPasses() { return s_customRenderPasses; }
  static void Reset() { s_customRenderPasses = {}; }

  // In the order in which they are called.
  virtual void OnPreCull(DrawList&, Ref<Camera>) {}
  virtual void OnPreRender(DrawList&, Ref<Camera>) {}
  virtual void OnPreOpaquePass(DrawList&, Ref<Camera>) {}
  virtual void OnPreTransparentPass(DrawList&, Ref<Camera>) {}
  virtual void OnPostForwardPass(DrawList&, Ref<Camera>) {}
  virtual void OnPostRender(DrawList&, Ref<Camera>) {}

  virtual void Dispose() = 0;

 private:
  static inline Registry s_customRenderPasses;
};

}  // namespace Corvane::CustomRenderPipeline
