#pragma once

#include "engine/core/Event.h"
#include "engine/graphics/Material.h"
#include "engine/scene/Component.h"
#include "game/shell/util/Namespaces.h"

namespace Engine {
class Graphic;
class Label;
class Renderer;
}  // namespace Engine

namespace Corvane::World {

/// For a TimelineShaderComponent that must know when its material has been written.
class IMaterialUpdated {
 public:
  virtual void OnUpdateMaterial() = 0;

 protected:
  ~IMaterialUpdated() = default;
};

/// What a ShaderPropertyTrack is bound to. While it animates, its target has a material that nobody else uses.
class TimelineShaderComponent : public Component {
 public:
  Event<> OnRevertMaterial;

  static Ref<Material> CloneMaterial(Ref<Material> referenceMaterial);
  /// Such a one is animated in place, and stays its owner's.
  static bool IsInstanceMaterial(Ref<Material> material) { return material && material->IsCopy(); }

  bool IsAnimating() const { return _isAnimating; }
  /// None for a target that has no material.
  Ref<Material> GetOriginalMaterial();
  /// Made by the first call.
  Ref<Material> GetAnimatedMaterial();

  void AssignAnimatedMaterial();
  void RevertMaterial();
  void Dispose();
  void RevertAndDispose();

 protected:
  virtual Ref<Material> GetBindingMaterial() const = 0;
  virtual Ref<Material> GetInstanceMaterial() { return CloneMaterial(GetOriginalMaterial()); }
  virtual void SetBindingMaterial(Ref<Material> newMaterial) = 0;

  void Destroyed() override { RevertAndDispose(); }

 private:
  Ref<Material> _animatedMaterial;
  Ref<Material> _originalMaterial;
  bool _isAnimating = false;
  bool _isInstanceMaterial = false;

  FIELDS(Component)
};

class TimelineRendererShaderComponent : public TimelineShaderComponent {
 public:
  Ref<SceneObject> GetTargetGameObject() const;

 protected:
  Ref<Material> GetBindingMaterial() const override;
  Ref<Material> GetInstanceMaterial() override;
  void SetBindingMaterial(Ref<Material> newMaterial) override;

 private:
  Ref<Renderer> targetRenderer;

  FIELDS(TimelineShaderComponent, targetRenderer)
};

/// For renderers that all use one material.
class TimelineRendererListShaderComponent : public TimelineShaderComponent {
 public:
  const List<Ref<Renderer>>& GetTargetRenderers() const {
    return _overrideRenderers ? *_overrideRenderers : targetRenderers;
  }
  void SetTargetRenderers(List<Ref<Renderer>> renderers);

 protected:
  Ref<Material> GetBindingMaterial() const override { return targetMaterial; }
  void SetBindingMaterial(Ref<Material> newMaterial) override;
  void Created() override;

 private:
  Ref<Material> targetMaterial;
  List<Ref<Renderer>> targetRenderers;

  std::optional<List<Ref<Renderer>>> _overrideRenderers;

  FIELDS(TimelineShaderComponent, targetMaterial, targetRenderers)
};

class TimelineImageShaderComponent : public TimelineShaderComponent {
 public:
  Ref<SceneObject> GetTargetGameObject() const;

 protected:
  Ref<Material> GetBindingMaterial() const override;
  void SetBindingMaterial(Ref<Material> newMaterial) override;

 private:
  Ref<Graphic> targetImage;

  FIELDS(TimelineShaderComponent, targetImage)
};

/// For graphics that all use one material.
class TimelineImageListShaderComponent : public TimelineShaderComponent {
 public:
  const List<Ref<Graphic>>& GetTargetImages() const { return _overrideImages ? *_overrideImages : targetImages; }
  void SetTargetImages(List<Ref<Graphic>> images);

 protected:
  Ref<Material> GetBindingMaterial() const override { return targetMaterial; }
  void SetBindingMaterial(Ref<Material> newMaterial) override;
  void Created() override;

 private:
  Ref<Material> targetMaterial;
  List<Ref<Graphic>> targetImages;

  std::optional<List<Ref<Graphic>>> _overrideImages;

  FIELDS(TimelineShaderComponent, targetMaterial, targetImages)
};

class TimelineTMPShaderComponent : public TimelineShaderComponent, public IMaterialUpdated {
 public:
  Ref<SceneObject> GetTargetGameObject() const;
  void OnUpdateMaterial() override;

 protected:
  Ref<Material> GetBindingMaterial() const override;
  void SetBindingMaterial(Ref<Material> newMaterial) override;

 private:
  Ref<Label> text;

  FIELDS(TimelineShaderComponent, text)
};

}  // namespace Corvane::World
