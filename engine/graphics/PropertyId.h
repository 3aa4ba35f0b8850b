#pragma once

#include <string>
#include <string_view>

namespace Engine {

/// The name of a shader property as a number. Making one looks the name up, so a class keeps its own as statics.
class PropertyId {
 public:
  /// Stands for no property; its number is 0.
  PropertyId() = default;
  PropertyId(std::string_view name);
  PropertyId(const char* name) : PropertyId(std::string_view(name)) {}

  const std::string& GetName() const;
  int GetNumber() const { return _number; }

  bool operator==(const PropertyId&) const = default;

 private:
  int _number = 0;
};

/// What the base of all shaders reads. README.md says what each one does.
struct BaseProperties {
  static const PropertyId MainTexture, MainTextureTransform, Tint;
  static const PropertyId SecondTexture, SecondTextureTransform, SecondShare;
  static const PropertyId ScrollOffset, ScrollVelocity;
  static const PropertyId Palette, PaletteRow;
  static const PropertyId LightTable, LightIndex, LightFadeColor, LightFadeProgress;
  static const PropertyId StencilComparison, StencilReference;
};

}  // namespace Engine
