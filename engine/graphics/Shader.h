#pragma once

#include <array>
#include <string>

#include "engine/assets/Asset.h"
#include "engine/graphics/PropertyBlock.h"
#include "engine/graphics/gl/GpuProgram.h"

namespace Engine {

/// A function `vec4 Shade()` in GLSL ES 3, on top of the base that README.md describes.
class Shader : public Asset {
 public:
  static Ref<Shader> Create(std::string code);
  /// The base alone: the picture times its tint.
  static Ref<Shader> GetPlain();

  /// The values for all materials and renderers that have none of their own.
  static PropertyBlock& GetGlobals();

  /// For the engine: a variant, compiled when first asked for. Code that doesn't compile is reported once, and the
  /// plain shader stands in.
  const GpuProgram& GetProgram(unsigned features);

 protected:
  void Decode(std::string bytes) override { _code = std::move(bytes); }
  bool UseStandIn() override;

 private:
  std::string _code;

  std::array<const GpuProgram*, ShaderVariantCount> _programs{};

  FIELDS(Asset, _code)
};

}  // namespace Engine
