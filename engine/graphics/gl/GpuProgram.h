#pragma once

#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/graphics/Geometry.h"
#include "engine/graphics/PropertyId.h"

namespace Engine {

/// The parts of the base that a variant of a shader holds. What it leaves out costs nothing.
enum ShaderFeature : unsigned {
  WithPicture = 1,
  WithSecondPicture = 2,
  WithPalette = 4,
  WithClip = 8,
  WithDistances = 16,
  WithCutout = 32,
  WithSmoothSides = 64,
  WithOwnCode = 128,  // all but the plain shader
  ShaderVariantCount = 256,
};

/// The base's textures by their units. A shader's own ones follow.
enum TextureUnit { MainUnit, SecondUnit, BaseUnitCount };

/// One compiled variant of a shader. Variants are few, and last as long as the process.
class GpuProgram {
 public:
  /// A uniform of the shader's own code that holds numbers.
  struct Uniform {
    PropertyId Id;
    int Location;
    unsigned Type;
    int Length;  // of an array, else 1

    /// Every number or vector travels as one Vector4, a matrix as four.
    int GetVectorCount() const;
  };

  /// `code` defines `vec4 Shade()`. Throws ArgumentError with the compiler's words.
  static const GpuProgram& Get(const std::string& code, unsigned features);

  const std::vector<Uniform>& GetOwnUniforms() const { return _ownUniforms; }
  const std::vector<PropertyId>& GetOwnTextures() const { return _ownTextures; }

  /// `ownValues` holds the values of all own uniforms, in their order.
  void Use(const std::optional<ClipRect>& clip, std::span<const Vector4> ownValues) const;
  /// While it is in use.
  void UseView(const Matrix4& worldToTarget) const;

 private:
  GpuProgram(const std::string& code, unsigned features);
  void FindUniforms();

  unsigned _program = 0;
  int _middle = -1;
  int _middleToViewport = -1;
  mutable Matrix4 _view{0};  // that it has now
  int _clipArea = -1;
  int _clipSharpness = -1;
  std::vector<Uniform> _ownUniforms;
  std::vector<PropertyId> _ownTextures;
};

}  // namespace Engine
