#pragma once

#include "engine/graphics/Shader.h"

namespace Engine {

/// Shaders that are compiled ahead of their use, a few variants at a time, so that no picture waits for them.
class ShaderCollection : public Asset {
 public:
  /// None stands for the plain shader.
  static Ref<ShaderCollection> Create(List<Ref<Shader>> shaders);

  int GetVariantCount() const;
  int GetWarmedUpVariantCount() const { return _warmedUpCount; }
  bool IsWarmedUp() const { return _warmedUpCount >= GetVariantCount(); }

  /// Goes on by so many variants, at least one, and tells whether all are done. Headless it compiles nothing.
  bool WarmUp(int variantCount);

 private:
  List<Ref<Shader>> _shaders;

  int _warmedUpCount = 0;

  FIELDS(Asset, _shaders)
};

}  // namespace Engine
