/*
 * Makes and copies materials, and hands the properties that content lists to the property block
 * once they are loaded.
 */
#include "engine/graphics/Material.h"

#include "engine/graphics/Shader.h"
#include "engine/graphics/Sprite.h"

namespace Engine {

Ref<Material> Material::Create(Ref<Shader> shader) {
  Ref<Material> material = MakeAsset<Material>();
  material->_shader = shader;
  return material;
}

Ref<Material> Material::Clone() const {
  Ref<Material> copy = Create(_shader);
  // Assigns the block's part alone, so that the copy keeps an asset base of its own.
  static_cast<PropertyBlock&>(*copy) = *this;
  copy->_blendMode = _blendMode;
  copy->_renderQueue = _renderQueue;
  copy->_isLit = _isLit;
  copy->_stencilChange = _stencilChange;
  copy->_isCopy = true;
  return copy;
}

Ref<Shader> Material::GetShader() const { return _shader ? _shader : Shader::GetPlain(); }

void Material::Loaded() {
  // The first field that is set decides, in the order sprite, texture, colour, vector. A record
  // with none of them sets its number, which is 0 by default.
  for (const MaterialProperty& value : _values) {
    const PropertyId id(value._name);
    if (value._sprite) {
      SetSprite(id, value._sprite);
    } else if (value._texture) {
      SetTexture(id, value._texture);
    } else if (value._color) {
      SetColor(id, *value._color);
    } else if (value._vector) {
      SetVector(id, *value._vector);
    } else {
      SetFloat(id, value._number);
    }
  }
}

REGISTER(MaterialProperty)
REGISTER(Material)

}  // namespace Engine
