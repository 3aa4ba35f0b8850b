#pragma once

#include "engine/graphics/Material.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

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

 protected:
  virtual Ref<Material> GetBindingMaterial() const = 0;
  virtual Ref<Material> GetInstanceMaterial() { return CloneMaterial(GetOriginalMaterial()); }
  virtual void SetBindingMaterial(Ref<Material> newMaterial) = 0;

  void Destroyed() override;

 private:
  void Dispose();

  Ref<Material> _animatedMaterial;
  Ref<Material> _originalMaterial;
  bool _isAnimating = false;
  bool _isInstanceMaterial = false;

  FIELDS(Component)
};

class TimelineRendererShaderComponent : public TimelineShaderComponent {
 protected:
  Ref<Material> GetBindingMaterial() const override;
  Ref<Material> GetInstanceMaterial() override;
  void SetBindingMaterial(Ref<Material> newMaterial) override;

 private:
  Ref<Renderer> targetRenderer;

  FIELDS(TimelineShaderComponent, targetRenderer)
};

class TimelineImageShaderComponent : public TimelineShaderComponent {
 protected:
  Ref<Material> GetBindingMaterial() const override;
  void SetBindingMaterial(Ref<Material> newMaterial) override;

 private:
  Ref<Graphic> targetImage;

  FIELDS(TimelineShaderComponent, targetImage)
};

class TimelineTMPShaderComponent : public TimelineShaderComponent, public IMaterialUpdated {
 public:
  void OnUpdateMaterial() override;

 protected:
  Ref<Material> GetBindingMaterial() const override;
  void SetBindingMaterial(Ref<Material> newMaterial) override;

 private:
  Ref<Label> text;

  FIELDS(TimelineShaderComponent, text)
};

/// For targets that all use one material.
class TimelineListShaderComponent : public TimelineShaderComponent {
 protected:
  Ref<Material> GetBindingMaterial() const override { return targetMaterial; }

  Ref<Material> targetMaterial;

  FIELDS(TimelineShaderComponent, targetMaterial)
};

class TimelineRendererListShaderComponent : public TimelineListShaderComponent {
 protected:
  void SetBindingMaterial(Ref<Material> newMaterial) override;
  void Created() override;

 private:
  List<Ref<Renderer>> targetRenderers;

  FIELDS(TimelineListShaderComponent, targetRenderers)
};

class TimelineImageListShaderComponent : public TimelineListShaderComponent {
 protected:
  void SetBindingMaterial(Ref<Material> newMaterial) override;
  void Created() override;

 private:
  List<Ref<Graphic>> targetImages;

  FIELDS(TimelineListShaderComponent, targetImages)
};

}  // namespace Corvane::World
