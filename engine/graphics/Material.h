#pragma once

#include <optional>
#include <string>

#include "engine/assets/Asset.h"
#include "engine/graphics/DrawModes.h"
#include "engine/graphics/PropertyBlock.h"

namespace Engine {

class Shader;

/// One property as content writes it: a name, and one of the other fields.
struct MaterialProperty : Record {
  std::string _name;
  float _number = 0;
  std::optional<Vector4> _vector;
  std::optional<Color> _color;
  Ref<Sprite> _sprite;
  Ref<Texture> _texture;

  FIELDS(Record, _name, _number, _vector, _color, _sprite, _texture)
};

/// A shader, its values, and how its result meets what is already drawn. The values are set as in any block.
class Material : public Asset, public PropertyBlock {
 public:
  /// None is the plain shader.
  static Ref<Material> Create(Ref<Shader> shader = nullptr);
  /// Another material that looks like this one now. Whoever asks for it unloads it.
  Ref<Material> Clone() const;
  /// Made by Clone, and so not shared with whoever uses the original.
  bool IsCopy() const { return _isCopy; }

  /// A keyword is a property that is 1 or 0, and so a `uniform float` of the shader.
  bool IsKeywordEnabled(PropertyId keyword) const { return GetFloat(keyword) != 0; }
  void SetKeywordEnabled(PropertyId keyword, bool isEnabled) { SetFloat(keyword, isEnabled ? 1 : 0); }

  Ref<Shader> GetShader() const;
  BlendMode GetBlendMode() const { return _blendMode; }
  void SetBlendMode(BlendMode blendMode) { _blendMode = blendMode; }
  int GetRenderQueue() const { return _renderQueue; }
  void SetRenderQueue(int renderQueue) { _renderQueue = renderQueue; }
  /// Whether the light table colours it. What gives light itself says no.
  bool IsLit() const { return _isLit; }
  void SetIsLit(bool isLit) { _isLit = isLit; }
  StencilChange GetStencilChange() const { return _stencilChange; }
  void SetStencilChange(StencilChange change) { _stencilChange = change; }

  void Loaded() override;

 private:
  Ref<Shader> _shader;
  BlendMode _blendMode = BlendMode::Over;
  int _renderQueue = RenderQueue::Blended;
  bool _isLit = true;
  StencilChange _stencilChange = StencilChange::Keep;
  List<MaterialProperty> _values;

  bool _isCopy = false;

  FIELDS(Asset, _shader, _blendMode, _renderQueue, _isLit, _stencilChange, _values)
};

}  // namespace Engine
